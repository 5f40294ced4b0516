/**
 * Reads a text of the stores that both programs share: the `data` member of a JSON record, or the
 * text itself where it is no such record.
 */
export function readStoredText(text: string): unknown {
  if (!text.startsWith('{')) return text
  try {
    const envelope = JSON.parse(text) as object
    return 'data' in envelope ? envelope.data : text
  } catch {
    return text
  }
}
