import { pinyin } from 'pinyin-pro'

const known = new Map<string, string>()

/** "张伟" gives "ZHANG WEI": only capitals put a name under its letter. */
export function romanise(name: string): string {
  const former = known.get(name)
  if (former !== undefined) return former

  const syllables = pinyin(name, {
    toneType: 'none',
    type: 'array',
    surname: 'head',
    nonZh: 'consecutive',
    v: true,
  })
  const romanised = syllables
    .filter((syllable) => syllable.trim())
    .join(' ')
    .toUpperCase()
  // An address book of thousands is romanised again for every look at it.
  if (known.size >= 50_000) known.clear()
  known.set(name, romanised)
  return romanised
}

/** Sorted by romanised name; what starts with no letter comes last, under "#". */
export function groupByLetter<T>(list: T[], pinyinOf: (entry: T) => string): Record<string, T[]> {
  const letterOf = (entry: T) => /^[A-Z]/.exec(pinyinOf(entry))?.[0]
  const compare = (a: T, b: T) => (pinyinOf(a) < pinyinOf(b) ? -1 : Number(pinyinOf(a) > pinyinOf(b)))
  const sorted = list.toSorted((a, b) => Number(!letterOf(a)) - Number(!letterOf(b)) || compare(a, b))

  const letters: Record<string, T[]> = {}
  for (const entry of sorted) (letters[letterOf(entry) ?? '#'] ??= []).push(entry)
  return letters
}
