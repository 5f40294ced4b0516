/*
 * Fills the app's registries by hand with a user and a group, then times how the material service
 * decorates 5,000 records. Parsing the same records from JSON is the yardstick, so the result is a
 * ratio and depends less on the speed of the machine.
 */
import config from '@/config/registry'
import constants from '@/constants'
import type { Material } from '@/framework/records'
import { registries } from '@/framework/registries'
import { SessionContext } from '@/framework/SessionContext'
import service from '@/services'
import util from '@/utils'
import { median } from './median'

// Runs in the browser, on pages of its own.

const RECORDS = 5000
const ROUNDS = 15

/**
 * Fits only work that is done when it returns; a promise would not be waited for.
 */
function timeOf(work: () => void): number {
  const start = performance.now()
  work()
  return performance.now() - start
}

/** Decorating the materials of a long list, as a multiple of reading their JSON text. */
export function decorationCost(): number {
  const context = new SessionContext()
  // One context goes in under two names, context and storage, so what is set on it below shows
  // through both.
  Object.assign(registries, { config, const: constants, context, service, storage: context, util })
  context.user({ id: 1001, name: '陈建国', ext: '{"job":"销售"}' })
  context.setCurrentGroup({ id: 30, ownerId: 2002, type: 1, groupName: '栖木家居', shortName: '栖木' })
  const text = JSON.stringify(
    Array.from({ length: RECORDS }, (_, id) => ({
      id: id + 1,
      name: `春季样册${id}.${['ol', 'pdf', 'mp4'][id % 3]}`,
      etag: '5ebe2294ecd0e0f08eab7690d2a6ee69',
      size: 1024 * id,
      cover: `https://files.example.com/material/1001/${id}.jpg`,
      description: '实木家具与软装搭配，适合小户型。',
      tag: '产品,展会',
      attribute: 2 ** 33 + 2 ** 24,
      scope: 1,
      status: 1,
      ownerType: 2,
      ownerGid: 30,
      managerUid: 2002,
      ipermission: 127,
      userRelTypes: [1, 3],
      cdate: 1_700_000_000_000 + id,
      edate: 1_700_000_000_000 + id,
      rank: 0,
      pv: id,
    })),
  )
  let materials: Material[] = []
  const rounds = Array.from({ length: ROUNDS }, () => {
    // Parsed anew in each round, so the decorator gets fresh records and not those it has already
    // worked on.
    const reading = timeOf(() => (materials = JSON.parse(text) as Material[]))
    const { material } = service
    return timeOf(() => material.filterDatalist(materials, material.decorator())) / reading
  })
  return median(rounds)
}
