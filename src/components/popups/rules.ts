/** What a field's text has to keep to. `trigger` says when it is checked besides on "确定". */
export interface FieldRule {
  type?: 'email'
  pattern?: RegExp | string
  message: string
  trigger?: 'blur'
}

/** The message of the first rule that the text breaks. An empty text breaks none. */
export function brokenRule(text: string, rules: FieldRule[], isEmail: (text: string) => boolean): string {
  if (!text) return ''
  const keeps = ({ type, pattern }: FieldRule) =>
    (type !== 'email' || isEmail(text)) && (!pattern || text.search(pattern) >= 0)
  return rules.find((rule) => !keeps(rule))?.message ?? ''
}
