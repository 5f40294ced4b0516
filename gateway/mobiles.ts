import { Failure } from './failure'
import type { Params } from './params'
import { plainMobile } from './store/accounts'

/** Anybody may send one before he signs in, so no other text may pass for a number. */
export function requiredMobile(params: Params, name: string): string {
  const mobile = plainMobile(params.text(name))
  if (!/^\d{5,20}$/.test(mobile)) throw new Failure('手机号码格式不对')
  return mobile
}
