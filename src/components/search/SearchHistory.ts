import { firstOwner } from '@/phone/firstOwner'
import type { Helper } from '@/utils/Helper'

type Store = Pick<Helper, 'clearSearchHistory' | 'getSearchHistory' | 'putSearchHistory'>

/** The latest words that a person has searched for, newest first. They outlive the page. */
export class SearchHistory {
  readonly key: string
  words: string[]
  /** The last word of the present typing, if it is new here. */
  forerunner = ''

  constructor(
    readonly store: Store,
    name: string,
    uid: number | null,
  ) {
    this.key = `${name}:${uid}`
    // Everybody's words, from before each person had his own.
    const former = uid && uid === firstOwner() ? store.getSearchHistory(name) : []
    if (former.length > 0) {
      store.putSearchHistory(this.key, former[0], former)
      store.clearSearchHistory(name)
    }
    this.words = [...store.getSearchHistory(this.key)]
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
