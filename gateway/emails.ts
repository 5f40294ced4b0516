/*
 * Accepts an address with one @ between two parts without spaces, else throws.
 */
import { Failure } from './failure'
import type { Params } from './params'

export function requiredEmail(params: Params): string {
  const address = params.text('email')
  if (!/^[^\s@]+@[^\s@]+$/.test(address)) throw new Failure('请输入正确的邮箱')
  return address
}
