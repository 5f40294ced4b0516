import type { Methods } from '../calls'
import { noRight } from '../failure'
import { bindPushClient } from '../store/pushClients'

export const userBind: Methods = {
  bind(call) {
    call.params.oneOf('type', ['121'])
    call.params.oneOf('binds', ['halvek'])
    if (call.params.integer('uid', call.uid) !== call.uid) throw noRight()
    // A phone that knows no client id of its own binds without one.
    const clientId = call.params.text('binda', undefined)

    if (clientId) bindPushClient(call.db, clientId, call.uid)
    return { data: true }
  },
}
