/** All that may stand in an address, which is as a browser writes it: any other character is escaped. */
const WORDS = /[!#-;=?-[\]-~]+/g

/**
 * A text whose addresses end before their "?". Every call carries the session in its query, and the collector
 * is no place for it.
 */
export function withoutQueries(text: string): string {
  return text.replace(WORDS, (word) => {
    const slash = word.indexOf('/')
    const query = slash < 0 ? -1 : word.indexOf('?', slash)
    return query < 0 || query === word.length - 1 ? word : word.slice(0, query)
  })
}

/** Without "https://" and the query. */
export const nameOf = (address: string) => address.replace(/^(https?:)?\/\//i, '').split('?', 1)[0]
