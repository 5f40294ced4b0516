/*
 * Tests through a running gateway who may put materials on a live programme, who gets to see them
 * and what an edit of the programme keeps. The setup signs in three users and a guest, and fills
 * the sessions and the ids by name that the tests share. The tests build on each other's data and
 * need their order: the first leaves the trailer in place, the second counts on it and finally
 * closes the live material.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { startTestGateway } from '../testing'

const material = 'tamsel.drovane.spread.material.'
const specimen = `${material}specimen.`

let gateway: Awaited<ReturnType<typeof startTestGateway>>
const sessions: Record<string, string> = {}
const ids: Record<string, number> = {}
const [live, trailer, album] = ['春季新品直播.ol', '一张餐桌的诞生.mp4', '莫干山民宿软装实录.ol']

/**
 * The session goes in by the role's name; params are spread after it and would win under the same
 * key.
 */
const as = (who: string, method: string, params: object = {}) =>
  gateway.call(`${material}${method}`, { session: sessions[who], ...params })

beforeAll(async () => {
  gateway = await startTestGateway()
  sessions.owner = await gateway.signIn('13800001001')
  sessions.customer = await gateway.signIn('13800001002')
  sessions.salesman = await gateway.signIn('13800001101')
  // Asks for ids 1 to 49 and files each hit under its name, so that tests can speak of titles. Ids
  // without data are skipped, and of two materials with one name the later id would stay.
  for (let id = 1; id < 50; id++) {
    const { data } = await as('owner', 'specimen.get_by_id', { id })
    if (data) ids[data.name] = id
  }
  // Has to come after the loop, which fills in the id of the album.
  const body = new URLSearchParams({ id: String(ids[album]) })
  const guest = await fetch(`${gateway.address}/local/guest`, { method: 'POST', body })
  sessions.guest = (await guest.json()).data.session
})
afterAll(() => gateway.close())

/**
 * Hands on the data alone, so a material that has no programme shows up as undefined.
 */
const programme = async (who: string, name = live) =>
  (await as(who, 'program.get', { type: 'forecast_id', value: ids[name] })).data
/**
 * Boils each entry down to a pair such as [2, trailer], in the order of the list; resInfo is
 * itself a JSON string and needs parsing.
 */
const resources = async (who: string) => {
  const { datalist } = await as(who, 'stage_x_res.get_list_by_program', { program_id: ids[live] })
  return datalist.map(({ resType, resInfo }: { resType: number; resInfo: string }) => [
    resType,
    JSON.parse(resInfo).name,
  ])
}

/** As the app does it: with the stage of type 1. */
async function play(who: string, name: string, resType: number) {
  // Programme and stage are looked up as the owner whoever plays, so that a refusal in the result
  // comes from the create call.
  const { id } = await programme('owner')
  const { datalist } = await as('owner', 'program_x_stage.get_list_by_program', { program_id: id })
  const { stageId, stageType } = datalist[0]
  const request = { programId: id, stageId, stageType, resType, resId: ids[name], res: { name } }
  return as(who, 'stage_x_res.create', { request })
}

it('plays a trailer and further materials, each once, put there by who may edit the live material', async () => {
  expect(await programme('owner', album)).toBeUndefined()
  expect(await play('salesman', album, 1)).toMatchObject({ error_code: '403' })
  const { data } = await play('owner', album, 1)
  expect(data).toMatchObject({ stageType: 1, resType: 1, resId: ids[album] })
  // Putting the same album there again has to answer with the first entry's id.
  expect((await play('owner', album, 1)).data.id).toBe(data.id)
  await play('owner', trailer, 2)
  for (const who of ['owner', 'salesman', 'customer', 'guest']) {
    expect(await resources(who), who).toEqual([
      [1, album],
      [2, trailer],
    ])
  }

  expect(await as('salesman', 'stage_x_res.delete', { ids: [data.id] })).toMatchObject({ error_code: '403' })
  // The second round deletes an id that is gone already, and the list afterwards must still be
  // just the trailer.
  for (let time = 0; time < 2; time++) await as('owner', 'stage_x_res.delete', { ids: [data.id] })
  expect(await resources('customer')).toEqual([[2, trailer]])
})

it('hides from each reader what he may not read by itself', async () => {
  // The trailer is still there from the test before, so the album now comes second, which is why
  // datalist[1] is read below.
  await play('owner', album, 1)
  const setScope = (name: string, scope: number, attribute?: number) =>
    gateway.call(`${specimen}edit_scope`, {
      session: sessions.owner,
      request: { id: ids[name], scope, attribute },
    })
  await setScope(album, 4)
  expect(await resources('customer')).toEqual([[2, trailer]])
  expect(await resources('owner')).toHaveLength(2)

  // Of one that asks for a number first, a guest gets to know the title.
  await setScope(album, 2, MaterialConstants.Attribute.EXTRACT_MOBILE.value())
  const { datalist } = await as('guest', 'stage_x_res.get_list_by_program', { program_id: ids[live] })
  const record = JSON.parse(datalist[1].resInfo)
  expect([record.name, record.resource, record.etag]).toEqual([album, undefined, undefined])

  // Once the live material itself is closed to the customer, the call fails as a whole instead of
  // giving a shorter list.
  await setScope(live, 4)
  const answer = await as('customer', 'stage_x_res.get_list_by_program', { program_id: ids[live] })
  expect(answer.errorMessage).toBe('样册不存在或已删除')
})

it('keeps whatever the app stores with a programme, but not its id', async () => {
  const before = await programme('owner')
  const banner = `${gateway.address}/oss/rooms/living-cover.jpg`
  // The request carries a foreign id and a key that the gateway has no use for; the first must
  // give way to the real id, the second must come back.
  const request = { ...before, id: 1, banner, mood: '暖' }
  expect(await as('customer', 'program.edit', { id: before.id, request })).toMatchObject({
    error_code: '403',
  })
  await as('owner', 'program.edit', { id: before.id, request })
  expect(await programme('owner')).toEqual({ id: before.id, banner, mood: '暖' })
})
