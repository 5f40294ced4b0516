/*
 * Fills the demo company's statistics with invented visits and the tracks of up to ten customers.
 * Everything is derived from running indexes instead of chance, so the same materials and
 * customers give the same pattern, placed relative to the present time.
 */
import type { Database } from 'better-sqlite3'
import { shownTitle } from '@/design/title'
import { subjectOf } from '../materials/readers'
import { groupContactsOf } from '../store/groupContacts'
import { findMaterials, type ReadMaterial } from '../store/materials'
import { addTrack } from '../store/tracks'
import { addVisits, type Visit } from '../store/visits'
import { demoUids, mainCompany } from './people'
import { wholeList } from '../lists'

const day = 24 * 60 * 60 * 1000

/** Views of the last 90 days, the more the newer and the better recommended a material is. */
export function addViews(db: Database) {
  const company = mainCompany(db)
  const customers = groupContactsOf(db, company.id).map(({ personId }) => personId)
  const materials = findMaterials(db, demoUids.owner, {}, { order: 'id', page: wholeList })
  const visits: Visit[] = []

  materials.forEach((material, index) => {
    // Recommended materials get 90 to 159 visits, others 8 to 37. At index 2 that is 90 + 74 % 70
    // = 94, or 8 + 26 = 34.
    const count = material.tag.includes('首页推荐') ? 90 + ((index * 37) % 70) : 8 + ((index * 13) % 30)
    for (let visit = 0; visit < count; visit++) visits.push(...visitOf(material, visit, customers))
  })
  addVisits(db, visits)

  const read = materials.filter(({ ownerGid, name }) => ownerGid === company.id && name.endsWith('.ol'))
  customers.slice(0, 10).forEach((personId, index) => {
    const material = read[(index * 7) % read.length]
    const isFavourite = index % 4 === 0
    addTrack(db, {
      uid: company.ownerId,
      groupId: company.id,
      personId,
      eventCode: isFavourite ? 'specimen.favorite' : 'specimen.view',
      content: (isFavourite ? '收藏了' : '浏览了') + shownTitle(material.name),
      ...subjectOf(material),
      cdate: Date.now() - (index + 0.3) * day,
    })
  })
}

function visitOf({ id, pageTotal }: ReadMaterial, index: number, customers: number[]): Visit[] {
  // Every other reader has come by a shared link and is known by no name.
  const visitor = index % 2 ? `uid_${customers[index % customers.length]}` : `guest${index % 41}`
  // Steps of 0.618 scatter the visits evenly over 0 to 1, and the power pulls them towards now:
  // the midpoint 0.5 becomes 0.33, about 30 days ago instead of 45.
  const cdate = Math.round(Date.now() - 90 * day * ((index * 0.618) % 1) ** 1.6)
  const duration = 20_000 + ((index * 7919) % 160) * 1000
  const visit = { materialId: id, visitor, cdate }
  // Some turn a few pages only.
  const pages = index < 25 ? Math.min(pageTotal ?? 0, 1 + (index % 6)) : 0
  return [
    { ...visit, event: 'pv', duration },
    ...Array.from({ length: pages }, (_, page): Visit => {
      // Later pages get less time: of 60 seconds over three pages, 20, 15 and 12.
      return { ...visit, event: 'detail', page, duration: Math.round(duration / (pages + page)) }
    }),
    ...(index % 17 === 5 ? [{ ...visit, event: 'share' as const, duration: 1 }] : []),
  ]
}
