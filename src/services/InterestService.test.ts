// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { Dates } from '@/utils/Dates'
import { File } from '@/utils/File'
import { Helper } from '@/utils/Helper'
import service from '.'
import { fakeGateway } from './testing'

/**
 * Times are given in whole minutes, so the weights worked out from them can be checked by hand.
 */
const MINUTE = 60_000
const { context, sent, answer } = fakeGateway({
  dates: new Dates(),
  file: new File(),
  helper: Object.assign(new Helper(), { getRandomValues: () => [2, 0, 9, 1] }),
})
afterEach(() => vi.useRealTimers())

it('counts each tag that was looked at, the newest first, and recommends by the latest ones', async () => {
  vi.useFakeTimers({ now: 10 * MINUTE })
  service.interest.countViewedTags('产品,首页推荐,活动')
  vi.setSystemTime(12 * MINUTE)
  service.interest.countViewedTags('活动,木工')
  service.interest.countViewedTags(undefined)
  // 首页推荐 is dropped by `tagsOf`. 活动 and 木工 share an edate, and the stable sort leaves the entry
  // already known before the added one.
  expect(context.getViewTags()).toEqual([
    { tag: '活动', weight: 2, edate: 12 * MINUTE },
    { tag: '木工', weight: 1, edate: 12 * MINUTE },
    { tag: '产品', weight: 1, edate: 10 * MINUTE },
  ])

  answer({ success: true, data: [] })
  expect(await service.interest.getRecommendedList()).toEqual([])
  expect(sent()).toHaveLength(1)

  const actions = [{ tag: '餐桌', weight: 4, edate: 9 * MINUTE }]
  // With action tags in storage the customer service isn't asked, so the answer below goes to the
  // search.
  context.setex('tags', actions, MINUTE)
  answer({ success: true, datalist: [{ id: 7 }, { id: 1 }, { id: 2 }, { id: 3 }] })
  const found = await service.interest.getRecommendedList(7)
  // Without the 7 just read, 1, 2 and 3 remain; positions 2, 0, 9 and 1 pick 3, 1, nothing and 2.
  expect(found.map(({ id }) => id)).toEqual([3, 1, 2])
  const [[, { query }]] = sent()
  // The oldest edate is minute 9, so 活动 weighs (12 - 9) + 2 = 5.0.
  expect(query).toMatchObject({ anyTags: ['活动^5.0', '木工^4.0', '产品^2.0', '餐桌^4.0'] })
})
