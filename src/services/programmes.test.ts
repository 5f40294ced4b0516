// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { registries } from '@/framework/registries'
import type { StageResource } from './material/MaterialProgrammes'
import { fakeGateway } from './testing'

/**
 * Checks how trailers, materials and banners are placed in a live programme, by the changes that
 * reach a fake gateway. Each test sets up a programme with serve(), calls the material service and
 * compares changes() with the expected calls in their order. The order matters, because a former
 * trailer may only go once the new one is in place.
 */
const gateway = fakeGateway()
const { material } = registries.service
const MATERIAL = 'tamsel.drovane.spread.material.'
const video = { id: 90, name: 'b.mp4' }

/**
 * The id of the resource itself is ten times the row's: row 1 holds resource 10, named "1.mp4".
 */
const resource = (id: number, stageId: number, stageType: number, resType: number): StageResource => ({
  ...{ id, stageId, stageType, resType, resId: id * 10 },
  resInfo: `{"id":${id * 10},"name":"${id}.mp4"}`,
})

/** Answers as a programme does. A request that matches `refused` fails. */
function serve({ stages = [] as object[], resources = [] as StageResource[], refused = /never/ } = {}) {
  // The lists are handed out one at a time, so the service has to ask for the resources first and
  // the stages second. A third request would get no list.
  const lists = [resources, stages]
  gateway.answer(({ type, ids, request }) => {
    // Comes first, so a refused creation fails before any of the ordinary answers can apply.
    if (refused.test(request)) return { success: false, errorMessage: '没有权限' }
    if (type) return { success: true, data: { id: 3, banner: 'a.jpg', mode: 'night' } }
    // A creation is answered with id 4. In the second trailer case row 4 is already on the stage,
    // and it has to be spared when the former ones are deleted.
    if (request) return { success: true, data: { id: 4, resInfo: '{"name":"b.mp4"}' } }
    return ids ? { success: true, data: true } : { success: true, datalist: lists.shift() }
  })
}

/** What was changed at the gateway, the last word of the method first. */
const changes = () =>
  gateway.sent().flatMap(([method, { ids, request }]) => {
    // Requests that only read are dropped.
    if (!/create|delete|edit/.test(method as string)) return []
    return [[(method as string).replace(MATERIAL, ''), ids ?? request]]
  })

const placed = (stageId: number, resId: number, name: string) => [
  'stage_x_res.create',
  { programId: 3, stageId, stageType: 1, resType: 2, resId, res: { id: resId, name } },
]

// In the first case rows 1 and 3 are deleted, as both have stage type 1 and resource type 2. Row 2
// stays because its stage type is 3, and row 8 because its resource type is 1.
it.each([
  [
    'takes the place of the former ones',
    { resources: [resource(1, 5, 1, 2), resource(2, 6, 3, 2), resource(3, 7, 1, 2), resource(8, 7, 1, 1)] },
    [placed(5, 90, 'b.mp4'), ['stage_x_res.delete', [1]], ['stage_x_res.delete', [3]]],
  ],
  [
    'stays where it is already',
    { resources: [resource(1, 5, 1, 2), resource(4, 5, 1, 2)] },
    [placed(5, 90, 'b.mp4'), ['stage_x_res.delete', [1]]],
  ],
  [
    'comes onto the first stage of its kind',
    { stages: [2, 1, 1].map((stageType, index) => ({ stageId: index + 1, stageType })) },
    [placed(2, 90, 'b.mp4')],
  ],
  ['has no place without a stage', {}, []],
])('a trailer %s', async (_case, programme, expected) => {
  serve(programme)
  const answer = await material.createDefaultVideoForLive(43, video)
  expect(changes()).toEqual(expected)
  expect(!!answer).toBe(expected.length > 0)
})

it('keeps the former trailer when the new one is refused', async () => {
  serve({ resources: [resource(1, 5, 1, 2)], refused: /"resId":90/ })
  await expect(material.createDefaultVideoForLive(43, video)).rejects.toMatchObject({
    errorMessage: '没有权限',
  })
  // The creation was tried and no deletion followed.
  expect(changes()).toEqual([placed(5, 90, 'b.mp4')])
})

it('adds a material to the stage once', async () => {
  // Row 1 already holds resource 10, but with resource type 2, so it does not count as the
  // material and a new row is created. The stage type arrives as text and goes out as a number.
  serve({ resources: [resource(1, 5, 1, 2)], stages: [{ stageId: 5, stageType: '1' }] })
  await material.addToLive(43, { id: 10 })
  const added = { programId: 3, stageId: 5, stageType: 1, resType: 1, resId: 10, res: { id: 10 } }
  expect(changes()).toEqual([['stage_x_res.create', added]])

  serve({ resources: [resource(1, 5, 1, 1)] })
  // Now the row has resource type 1: it is returned as it is and nothing is sent.
  expect(await material.addToLive(43, { id: 10 })).toMatchObject({ id: 1 })
  expect(changes()).toEqual([])
})

it('changes the banner and keeps whatever else the programme holds', async () => {
  serve()
  await material.saveBanner({ id: 43 }, 'b.jpg')
  // The mode was not passed in. It comes from the programme read beforehand, and sending the
  // banner alone would lose it.
  expect(changes()).toEqual([['program.edit', { id: 3, banner: 'b.jpg', mode: 'night' }]])
  // A successful answer without data means there is no programme, so nothing may be edited.
  gateway.answer({ success: true })
  expect(await material.saveBanner({ id: 44 }, 'b.jpg')).toBeUndefined()
  expect(changes()).toEqual([])
})
