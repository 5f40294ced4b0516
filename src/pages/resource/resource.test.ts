/*
 * Checks the arithmetic behind the library's pages on small made-up records, without a browser or
 * a gateway. Days are built by a helper, then dropped, refilled, thinned out or laid out; month
 * titles, following days, face frames and card pages are compared with worked results.
 */
import { describe, expect, it } from 'vitest'
import { pagesOf } from '@/components/resource/cards'
import type { Repository } from '@/services/resourceRecords'
import { chosenOf, type Day, dayOf, dropRecords, layOutGrid, returnRecords, withoutRecords } from './days'
import { frameFaces } from './faces'
import { blockAt, dayAfter, monthTitle } from './timeBlocks'

const day = (time: string, ids: number[]): Day =>
  dayOf(
    {
      time,
      timeStampMin: 0,
      timeStampMax: 1,
      repositoryDOList: ids.map((id) => ({ id, checked: false }) as Repository),
    },
    time,
  )

describe('a day', () => {
  // Dropping keeps record 2 alone but leaves the count at 3. The list that returns lacks 3 and
  // brings 4, so the choice has to be found by id, not by position.
  it('that was far away has its chosen records again, and the new ones unchosen', () => {
    const shown = day('a', [1, 2, 3])
    shown.records![1].checked = true
    dropRecords(shown)
    expect([shown.records, shown.count, chosenOf(shown).map(({ id }) => id)]).toEqual([undefined, 3, [2]])
    returnRecords(shown, day('a', [4, 1, 2]).records!)
    expect(shown.records!.map(({ id, checked }) => [id, checked])).toEqual([
      [4, false],
      [1, false],
      [2, true],
    ])
  })

  // Day a falls from 2 records to 1 and stays; day b falls from 1 to 0 and is filtered out.
  it('goes with its last record', () => {
    const left = withoutRecords([day('a', [1, 2]), day('b', [3])], [1, 3])
    expect(left.map(({ time, count }) => [time, count])).toEqual([['a', 1]])
  })

  it('begins in one grid of all where the one before ends', () => {
    // Rows are 100 high at this width. Five records fill one row and start the next, so b begins
    // at floor(5 / 4) = row 1 and c at floor(9 / 4) = row 2.
    const blocks = layOutGrid([day('a', [1, 2, 3, 4, 5]), day('b', [6, 7, 8, 9]), day('c', [10])], 398)
    expect(blocks.map(({ top }) => top)).toEqual([0, 100, 200])
    // A browser that is sent to a block stops up to a pixel before it.
    expect([0, 98, 99.4, 250].map((distance) => blockAt(blocks, distance)?.time)).toEqual([
      'a',
      'a',
      'b',
      'c',
    ])
  })
})

// Days past a month's end roll over, and a time without a day counts from the 1st.
it.each([
  ['2020-05-01', '2020年 五月', ['2020-05-02', '2020-06-01', '2021-01-01']],
  ['2020-02-29', '2020年 二月', ['2020-03-01', '2020-03-01', '2021-01-01']],
  ['2020-12-31', '2020年 十二月', ['2021-01-01', '2021-01-01', '2021-01-01']],
  ['2020-12', '2020年 十二月', ['2020-12-02', '2021-01-01', '2021-01-01']],
])('%s lies in %s', (time, title, after) => {
  expect(monthTitle(time)).toBe(title)
  expect((['DAY', 'MONTH', 'YEAR'] as const).map((timeType) => dayAfter(time, timeType))).toEqual(after)
})

it('puts the frames of faces where the fitted picture shows them', () => {
  const face = (name?: string) => ({
    face_attributes: { face_boundary: { left: 500, top: 250, width: 200, height: 200 } },
    similar_list: name ? [{ face_name: name }] : [],
  })
  // The scale is min(1, 400 / 2000, 400 / 1000) = 0.2, which leaves 100 above the picture: left is
  // 500 * 0.2, top 250 * 0.2 + 100. The entry without a boundary gives no frame.
  const area = { width: 400, height: 400 }
  expect(frameFaces([face('陈'), {}, face()], { width: 2000, height: 1000 }, area)).toEqual([
    { bound: { left: 100, top: 150, width: 40, height: 40 }, name: '陈' },
    { bound: { left: 100, top: 150, width: 40, height: 40 }, name: undefined },
  ])
})

it.each([
  [3, 2, [3]],
  [4, 2, [4]],
  [7, 2, [6, 1]],
])('%i cards in %i rows make pages of %j', (count, rows, sizes) => {
  expect(pagesOf(Array(count).fill(0), rows).map(({ length }) => length)).toEqual(sizes)
})
