/*
 * Drives a `PagedList` against an array that plays the gateway. The tests change the array between
 * calls, as other people's changes would, and compare the ids in view. The mocked `next` shows
 * what the scroll list is told.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { PagedList } from './PagedList'

const SIZE = 3

interface Row {
  id: number
}

let stored: number[]
let list: PagedList<Row>
const ids = () => list.rows.map(({ id }) => id).join(' ')
const next = vi.fn()
const load = (page: number) => list.load(page, SIZE, next)

beforeEach(() => {
  vi.clearAllMocks()
  stored = [1, 2, 3, 4, 5, 6, 7, 8]
  // `stored` is read at each call, so a test may also assign a new array.
  list = new PagedList(async (page, size) =>
    stored.slice((page - 1) * size, page * size).map((id) => ({ id })),
  )
})

it('leaves out what moved down from a page that is there, and starts again with the first', async () => {
  await load(1)
  // Page 2 is now 3 4 5, and 3 is in view already.
  stored.unshift(0)
  await load(2)
  expect(ids()).toBe('1 2 3 4 5')
  await load(1)
  expect(ids()).toBe('0 1 2')
})

it('brings what is new to the top and keeps the rest, unless a load has begun by then', async () => {
  await load(1)
  await load(2)
  stored = [5, 0, 1, 2, 3, 4, 6, 7, 8]
  await list.renew(SIZE)
  expect(ids()).toBe('5 0 1 2 3 4 6')
  stored.unshift(9)
  // The load raises `loads` while the renewal waits, so the renewal's answer is dropped.
  await Promise.all([list.renew(SIZE), load(1)])
  expect(ids()).toBe('9 5 0')
  // Two rows are less than a page of three, hence the whole list: 9 goes too.
  stored = [5, 0]
  await list.renew(SIZE)
  expect(ids()).toBe('5 0')
})

it('skips nobody after rows were removed', async () => {
  await load(1)
  await load(2)
  for (const id of [2, 5]) {
    await list.remove({ id }, async () => {
      stored = stored.filter((other) => other !== id)
    })
  }
  // Two removals make a lead of one page, so page 2 of 1 3 4 6 7 8 is read; 6 is known, 7 and 8
  // are added.
  await load(3)
  await load(4)
  expect(ids()).toBe('1 3 4 6 7 8')
})

it('skips nobody after rows that stay in view are no longer listed', async () => {
  const left = new Set<number>()
  const read = async (page: number, size: number) =>
    stored
      .filter((id) => !left.has(id))
      .slice((page - 1) * size, page * size)
      .map((id) => ({ id }))
  list = new PagedList(
    read,
    ({ id }) => id,
    ({ id }) => !left.has(id),
  )
  await load(1)
  // Row 2 is stale now, so the next load reads page 1 again, 1 3 4, and adds 4. Row 4 then does
  // the same for 5.
  left.add(2)
  await load(2)
  left.add(4)
  await load(3)
  await load(4)
  await load(5)
  expect(ids()).toBe('1 2 3 4 5 6 7 8')
})

it('puts a row back when its removal is refused, unless another list is shown by then', async () => {
  const refuse = () => Promise.reject(new Error('refused'))
  await load(1)
  const removal = list.remove({ id: 2 }, refuse)
  // The row is gone before the request settles.
  expect(ids()).toBe('1 3')
  await expect(removal).rejects.toThrow('refused')
  expect(ids()).toBe('1 2 3')

  const late = list.remove({ id: 2 }, refuse)
  // Clearing counts as another list, so the refusal still rejects but puts nothing back.
  list.clear()
  await expect(late).rejects.toThrow('refused')
  expect(ids()).toBe('')
})

it('does not bring a row back while its removal is under way', async () => {
  await load(1)
  let settle = () => {}
  // Keeps the request open: starting again forgets only keys that have 'left', and this one is
  // still 'leaving'.
  const removal = list.remove({ id: 2 }, () => new Promise<void>((resolve) => (settle = resolve)))
  await load(1)
  expect(ids()).toBe('1 3')
  settle()
  await removal
})

it('tells a failure, keeps the rows and lets the page be asked for again', async () => {
  await load(1)
  const failure = { errorMessage: '请求超时' }
  vi.spyOn(list, 'read').mockRejectedValueOnce(failure)
  await load(2)
  expect(next).toHaveBeenLastCalledWith('again', failure)
  expect([list.state, ids()]).toEqual(['failed', '1 2 3'])
  await load(2)
  expect([list.state, ids()]).toEqual(['ready', '1 2 3 4 5 6'])
})

it('drops the answer to an older load', async () => {
  // This read has taken 1 2 3 before `stored` changes, so its answer would be recognisable in the
  // rows.
  const slow = load(1)
  stored = [9]
  const latest = load(1)
  await Promise.all([slow, latest])
  expect(ids()).toBe('9')
  expect(next).toHaveBeenCalledTimes(1)
})
