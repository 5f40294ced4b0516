/** Whole addresses for what has been typed so far. None once it is one of them. */
export function emailSuggestions(text: string, suffixes: string[]): string[] {
  const [name, domain = ''] = text.split('@')
  const suggestions = suffixes
    .filter((suffix) => suffix.startsWith(`@${domain}`))
    .map((suffix) => name + suffix)
  return text.trim() && !suggestions.includes(text) ? suggestions : []
}
