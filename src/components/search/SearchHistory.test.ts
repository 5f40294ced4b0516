import { expect, it } from 'vitest'
import { SearchHistory } from './SearchHistory'

function startHistory(...stored: string[]) {
  const store = {
    getSearchHistory: () => stored,
    clearSearchHistory: () => void (stored = []),
    putSearchHistory: (_key?: string, word = '', list: string[] = []) =>
      (stored = [word, ...list.filter((other) => other !== word)]),
  }
  return new SearchHistory(store, 'find')
}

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
  history.endTyping()
  history.add('餐桌')
  expect(history.words).toEqual(['餐桌', '餐'])
})
