/** What an answer says of itself. */
export interface Answer {
  code?: unknown
  msg?: unknown
  /** An answer that says nothing of it is a success. */
  success?: unknown
}

type Values = Record<string, unknown>

const isRecord = (value: unknown): value is Values => typeof value === 'object' && value !== null

const firstOf = (values: Values, names: string[]) => names.map((name) => values[name]).find(Boolean)

/** Gateways name their messages in several ways, and some wrap them in a record. */
export function parseResponse(response: unknown): Answer {
  if (!isRecord(response)) return {}
  const names = ['msg', 'message', 'subMsg', 'errorMsg', 'ret', 'errorResponse']
  const msg = firstOf(response, names) ?? ''
  if (!isRecord(msg)) return { code: response.code, msg, success: true }
  return {
    code: response.code || msg.code,
    msg: firstOf(msg, ['msg', 'message', 'info', 'ret']) ?? JSON.stringify(msg),
    success: true,
  }
}

export function readJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** Pictures and files tell nothing of a call. */
export const isText = (type: string | null) => /text|json/.test(type ?? '')
