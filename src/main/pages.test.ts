/*
 * Compares the paths of the table used at start, without its first row, with those of the full
 * list; both are sorted, so only their content counts.
 */
import { expect, it, vi } from 'vitest'
import { pageList } from './pageList'
import { pages } from './pages'

vi.mock('@/pages/home/FooterTab.vue', () => ({ default: {} }))
vi.stubGlobal('__TRIAL_PAGES__', false)

it('the start knows just the pages that there are', () => {
  const [, ...later] = pages.map(({ path }) => path)
  expect(later.sort()).toEqual(pageList.map(({ path }) => path).sort())
})
