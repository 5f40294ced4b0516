const MOBILE = /^1(3\d|4[1-9]|5\d|66|7\d|8\d|9[189])\d{8}$/
const LANDLINE = /^(\(\d{3,4}\)|\d{3,4}-|\s)?\d{7,14}$/

/** Texts that people type. */
export class StringUtils {
  trim(text?: string | null): string {
    return text?.trim() ?? ''
  }

  /** Also without the "#" marks around a topic. */
  trimTag(text?: string | null): string {
    return text?.replace(/^[\s#]+|[\s#]+$/g, '') ?? ''
  }

  /** A strict test takes no landline number. Eleven characters without a dash can only be a mobile number. */
  isPhone(text: string, strict = false): boolean {
    if (text.length === 11 && !text.includes('-')) return MOBILE.test(text)
    return !strict && LANDLINE.test(text)
  }
}
