// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest'
import { noteFirstOwner } from '@/phone/firstOwner'
import { SearchHistory } from './SearchHistory'

let lists: Record<string, string[]>
/**
 * Keeps the words in `lists`, looked up at each call, so the fresh object of every test is used. A
 * word put in goes to the front and loses its older place.
 */
const store = {
  getSearchHistory: (key: string) => lists[key] ?? [],
  clearSearchHistory: (key = '') => void (lists[key] = []),
  putSearchHistory: (key = '', word = '', list: string[] = []) =>
    (lists[key] = [word, ...list.filter((other) => other !== word)]),
}

beforeEach(() => {
  localStorage.clear()
  lists = {}
})

function startHistory(...stored: string[]) {
  lists['find:1'] = stored
  return new SearchHistory(store, 'find', 1)
}

// A word that merely continues the last one replaces it, unless the shorter one was stored before.
// In the last case 餐 is what remains after deleting, so it gives way to 餐椅 while 餐桌 stays.
it.each([
  ['the last form of a word that is typed on', [], ['餐', '餐桌'], ['餐桌']],
  ['a word and the next one', [], ['餐桌', '公司'], ['公司', '餐桌']],
  ['a beginning that was searched for before', ['餐'], ['餐', '餐桌'], ['餐桌', '餐']],
  ['a word whose end is typed anew', [], ['餐桌', '餐', '餐椅'], ['餐椅', '餐桌']],
])('keeps %s', (_case, stored, typed, kept) => {
  const history = startHistory(...stored)
  for (const word of typed) history.add(word)
  expect(history.words).toEqual(kept)
})

it('keeps a beginning from which the person has gone on to something else', () => {
  const history = startHistory()
  history.add('餐')
  // Without this call 餐桌 would replace 餐, as in the first case above.
  history.endTyping()
  history.add('餐桌')
  expect(history.words).toEqual(['餐桌', '餐'])
})

it('is each person’s own, and leaves everybody’s old words to the first one', () => {
  lists.find = ['餐桌', '公司']
  noteFirstOwner(1)
  noteFirstOwner(2)
  const wordsOf = (uid: number) => new SearchHistory(store, 'find', uid).words
  // Person 2 asks first and must neither get nor use up the shared words. The second look of
  // person 1 shows that they remain after the shared list is emptied.
  expect([wordsOf(2), wordsOf(1), wordsOf(1), wordsOf(2)]).toEqual([
    [],
    ['餐桌', '公司'],
    ['餐桌', '公司'],
    [],
  ])
  expect(lists.find).toEqual([])
})
