export interface ParsedUrl {
  /** Everything before the query. */
  domain: string
  params: Record<string, string>
}

/** What would end a value or change its meaning. All else stays readable, Chinese texts and ":" included. */
const RESERVED = /[%&=#?+\s]/g
/** Escapes that stand for whole characters. */
const ESCAPES =
  /%[0-7][\da-f]|%[cd][\da-f]%[89ab][\da-f]|%e[\da-f](%[89ab][\da-f]){2}|%f[0-7](%[89ab][\da-f]){3}/gi

function decodeCharacter(escape: string): string {
  try {
    return decodeURIComponent(escape)
  } catch {
    return escape
  }
}

/** Links that are shared and scanned. */
export class Url {
  isRemoteUrl(url?: string | null): boolean {
    return /^https?:/.test(url ?? '')
  }

  isLocalUrl(url?: string | null): boolean {
    return /^(file:|\/|_doc|_www|_download)/.test(url ?? '')
  }

  /** A "%" that begins no valid escape stays: links of former days were not encoded. */
  parse(url?: string | null): ParsedUrl | undefined {
    if (!url) return undefined
    const [domain, query = ''] = url.split('?')
    const pairs = query.split('&').map((pair) => pair.split('='))
    return {
      domain,
      params: Object.fromEntries(
        pairs
          .filter(([, value]) => value)
          .map(([key, value]) => [key, value.replace(ESCAPES, decodeCharacter)]),
      ),
    }
  }

  /** Leaves out what is empty, 0 or false. */
  createUrl(path: string, params: object = {}): string {
    const pairs = Object.entries(params)
      .filter(([, value]) => value)
      .map(([key, value]) => `${key}=${String(value).replace(RESERVED, encodeURIComponent)}`)
    return `${path}?${pairs.join('&')}`
  }
}
