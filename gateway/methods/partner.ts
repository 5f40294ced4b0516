/*
 * Ties the calling user to a market's carrier and reads such a tie back, both under the caller's
 * own uid and for a single accepted relation value.
 */
import type { Methods } from '../calls'
import { Failure } from '../failure'
import { requireSelf } from '../rights'
import { enterMarket, findCarrier, marketsOf } from '../store/markets'

const marketPartner = '128'

export const partner: Methods = {
  initPartnerXBiz(call) {
    requireSelf(call, 'puserId')
    call.params.oneOf('relation', [marketPartner])
    const carrier = findCarrier(call.db, call.params.integer('carrierUid'))
    if (!carrier) throw new Failure('市场不存在', '404')
    enterMarket(call.db, call.uid, carrier.uid)
    return { data: true }
  },

  getDefaultXBiz(call) {
    requireSelf(call, 'puserId')
    call.params.oneOf('relationType', [marketPartner])
    // A caller may have entered several markets; limit 1 takes the one listed first, and without
    // any the answer has no data key.
    const [carrier] = marketsOf(call.db, call.uid, { limit: 1, offset: 0 })
    if (!carrier) return {}
    return {
      data: {
        puserId: call.uid,
        carrierUid: carrier.uid,
        name: carrier.name,
        relation: Number(marketPartner),
      },
    }
  },
}
