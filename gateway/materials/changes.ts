import type { Database } from 'better-sqlite3'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { onlyGiven, type Params } from '../params'
import { joinTags } from '../store/contactTags'
import { type Material, type MaterialChanges, saveMaterial } from '../store/materials'
import { isDesign, keepExtension } from './names'
import { storedAddress } from '../addresses'

const { DEFAULT, DISPLAY, CONVERTED } = MaterialConstants.Status

/** Only what the record holds changes. Some texts can be cleared; a name, cover or attribute word never is. */
export function readChanges(request: Params, origin: string): MaterialChanges {
  const cover = request.changedText('cover')
  const tag = request.changedText('tag')
  return onlyGiven({
    name: request.name('name', undefined),
    // A picture that is still on the phone can be shown to nobody else.
    cover: cover && /^https?:\/\//i.test(cover) ? storedAddress(cover, origin) : undefined,
    attribute: readAttribute(request),
    tag: tag === undefined ? undefined : joinTags([tag]),
    description: request.changedText('description'),
    location: request.changedText('location'),
    startTime: request.integer('startTime', request.integer('start_time', undefined)),
    endTime: request.integer('endTime', request.integer('end_time', undefined)),
    lng: request.number('lng', undefined),
    lat: request.number('lat', undefined),
  })
}

export function readAttribute(request: Params): number | undefined {
  const attribute = request.integer('attribute', undefined)
  if (attribute !== undefined && attribute < 0) throw request.broken('attribute')
  return attribute
}

/** Whoever saves information for a draft means to publish it. */
export function changeMaterial(db: Database, material: Material, changes: MaterialChanges) {
  saveMaterial(db, material.id, {
    ...changes,
    ...(changes.name && { name: keepExtension(changes.name, material.name) }),
    ...(material.status === DEFAULT.value() && { status: shownStatus(material) }),
  })
}

/** The pages of a document can be shown as soon as they were counted. */
export const shownStatus = ({ name, pageTotal }: Pick<Material, 'name' | 'pageTotal'>) =>
  (pageTotal && !isDesign(name) ? CONVERTED : DISPLAY).value()
