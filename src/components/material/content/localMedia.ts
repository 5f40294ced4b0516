/** The file store hands out no address with other characters. */
const LOCAL_ADDRESS = /file:\/\/[\w./-]+/g

/** The addresses of files on the phone that a page, or any other plain record, mentions. */
export function localAddresses(record: unknown): string[] {
  return [...new Set(JSON.stringify(record)?.match(LOCAL_ADDRESS))]
}

/** A copy that mentions other addresses. Those that have no replacement stay. */
export function replaceAddresses<T>(record: T, replacements: Map<string, string>): T {
  const text = JSON.stringify(record)
  return JSON.parse(text.replace(LOCAL_ADDRESS, (address) => replacements.get(address) ?? address)) as T
}
