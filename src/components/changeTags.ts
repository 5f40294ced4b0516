export const wordsOf = (tags = '') => tags.split(',').filter(Boolean)

/**
 * Tags are stored all at once, joined by commas. What a person has changed of those that he saw is changed of those
 * that are stored now, so that a colleague's stay.
 */
export function changeTags(stored?: string, seen?: string, chosen?: string): string {
  const [present, former, wanted] = [stored, seen, chosen].map(wordsOf)
  const isKept = (tag: string) => present.includes(tag) || !former.includes(tag)
  return [...new Set([...wanted.filter(isKept), ...present.filter((tag) => !former.includes(tag))])].join()
}
