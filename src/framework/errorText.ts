import { failureText } from '@/phone/network'
const UNEXPECTED = '操作失败，请稍后重试'

/**
 * The sentence that tells a person why something failed. The gateway and its client bring one along in
 * either spelling; anything else is a fault of ours, which goes to the log.
 */
export function errorText(failure: unknown): string {
  const { errorMessage, error_message } = (failure ?? {}) as { errorMessage?: string; error_message?: string }
  if (errorMessage || error_message) return (errorMessage || error_message)!
  console.error(UNEXPECTED, failure)
  return failureText(UNEXPECTED)
}
