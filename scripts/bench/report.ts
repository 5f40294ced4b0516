/*
 * Compares how long the gateway takes to report on a material with 100,000 visitors and on one
 * with 100. Both materials are made through the app, but their visits go straight into the
 * gateway's database. Two report calls are then timed for each, and the quotient of the sums is
 * the one measurement returned.
 */
import { openDatabase } from '../../gateway/store/database'
import { addVisits, type Visit } from '../../gateway/store/visits'
import { type App, owner } from '../../tests/app'
import { makeDesign } from '../../tests/viewerPage'
import { timeOf } from './calls'
import type { Measurement } from './measurement'

const VISITS = 100_000
const FEW_VISITS = 100
const PAGES = 10

/** The gateway's answers to the report of a material that very many have read. */
export async function measureReport(app: App): Promise<Measurement[]> {
  const { gateway } = app
  const session = await gateway.signIn(owner.mobile)
  const makeRead = async (count: number) => {
    const id = await makeDesign(app, session, '<page><p>样册</p></page>'.repeat(PAGES))
    const db = openDatabase(gateway.dataFolder)
    addVisits(
      db,
      Array.from({ length: count }, (_, index): Visit[] => {
        // Visitor guest57 gets a 'pv' and a 'detail' of page 7, as 57 % 10 is 7, so reading is
        // spread evenly over the pages.
        const visit = { materialId: id, visitor: `guest${index}`, duration: 1000 }
        return [
          { ...visit, event: 'pv' },
          { ...visit, event: 'detail', page: index % PAGES },
        ]
      }).flat(),
    )
    db.close()
    return id
  }
  const timeOfReport = async (id: number) => {
    const call = (method: string) =>
      timeOf(() => gateway.call(`tamsel.drovane.spread.material.${method}`, { session, id }))
    // One call after the other, so that neither slows the other and the times add up.
    return (await call('stats.get_stats')) + (await call('specimen.get_by_id'))
  }
  const [few, many] = [await makeRead(FEW_VISITS), await makeRead(VISITS)]
  // The first calls of a gateway are slow.
  await timeOfReport(few)
  const ratio = (await timeOfReport(many)) / (await timeOfReport(few))
  return [
    {
      name: 'Report of a material with 100,000 visits, against 100',
      value: `${ratio.toFixed(2)} ×`,
    },
  ]
}
