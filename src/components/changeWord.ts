import type { AttributeWord } from '@/framework/BaseConstant'

let previous: Promise<unknown> = Promise.resolve()

/**
 * Changes some flags of an attribute word and resolves with the new word. The change is made to the word as it is
 * stored now, so flags that others have set in the meantime stay. The changes of this phone follow one another.
 */
export function changeWord(
  read: () => Promise<{ attribute?: number }>,
  change: (word: AttributeWord) => number,
  store: (attribute: number) => Promise<unknown>,
): Promise<number> {
  const changing = previous.then(async () => {
    const attribute = change((await read()).attribute ?? 0)
    await store(attribute)
    return attribute
  })
  previous = changing.catch(() => {})
  return changing
}
