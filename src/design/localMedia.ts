/** The file store hands out no address with other characters. */
const LOCAL_ADDRESS = /file:\/\/[\w./-]+/g

/** The addresses of files on the phone that markup mentions. */
export const localAddresses = (markup: string) => [...new Set(markup.match(LOCAL_ADDRESS))]

/** Those that have no replacement stay. */
export const replaceAddresses = (markup: string, replacements: Map<string, string>) =>
  markup.replace(LOCAL_ADDRESS, (address) => replacements.get(address) ?? address)
