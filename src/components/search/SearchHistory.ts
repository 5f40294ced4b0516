import type { Helper } from '@/utils/Helper'

type Store = Pick<Helper, 'clearSearchHistory' | 'getSearchHistory' | 'putSearchHistory'>

/** The latest words that were searched for, newest first. They outlive the page. */
export class SearchHistory {
  words: string[]
  /** The last word of the present typing, if it is new here. */
  forerunner = ''

  constructor(
    readonly store: Store,
    readonly key: string,
  ) {
    this.words = [...store.getSearchHistory(key)]
  }

  /** Of a word that is typed letter by letter only the last form stays. */
  add(word: string): void {
    const { store, key, forerunner } = this
    const isTypedOn = forerunner && word.startsWith(forerunner)
    const others = store.getSearchHistory(key).filter((other) => !isTypedOn || other !== forerunner)
    this.forerunner = others.includes(word) ? '' : word
    // An empty list would count as none given.
    if (others.length === 0) store.clearSearchHistory(key)
    this.words = [...store.putSearchHistory(key, word, others)]
  }

  /** What is typed from now on is another word. */
  endTyping(): void {
    this.forerunner = ''
  }

  clear(): void {
    this.store.clearSearchHistory(this.key)
    this.words = []
  }
}
