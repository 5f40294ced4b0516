/*
 * Serves several small groups of methods: upload codes and coupons, marketing activities,
 * invitations with their QR codes, and the suppliers of a shop. The codes are popcorn records
 * whose settings lie as JSON text in `popcornParams`. Creating and editing both pass these
 * settings through `shareParams`, so the group is fixed when the code is made. The other methods
 * share no state with them and go straight from checked parameters to a store or a link.
 */
import QRCode from 'qrcode'
import { UserRelationConstants } from '@/constants/UserRelationConstants'
import type { Methods } from '../calls'
import { Failure } from '../failure'
import { onlyGiven, type Params } from '../params'
import { popcornRecord } from '../records'
import { namedRootGroup, requireAdministrator, requirePeople, requireSelf } from '../rights'
import { findGroup, isMember } from '../store/groups'
import { findActivity, invitationToken } from '../store/marketing'
import { coupon, createPopcorn, findPopcorn, homeShare, savePopcorn, validPopcorns } from '../store/popcorns'
import { relationsOf } from '../store/relations'

const { PROVIDE, DISTRIBUTE } = UserRelationConstants.Attribute

export const marketing: Methods = {
  create_home_share_popcorn(call) {
    const params = call.params.record('params')
    const group = requireAdministrator(call, namedRootGroup(call, 'groupId', params))
    const chosen = shareParams(params)
    // Without `abate_time` the present plus `time` counts, turned from seconds into milliseconds:
    // a `time` of 3600 adds 3,600,000, an absent one nothing.
    const popcorn = createPopcorn(call.db, {
      type: homeShare,
      ownerId: group.ownerId,
      groupId: group.id,
      popcornParams: JSON.stringify({ groupId: group.id, ...chosen }),
      abateTime: call.params.integer('abate_time', Date.now() + (chosen.time ?? 0) * 1000),
    })
    return { data: popcornRecord(popcorn) }
  },

  edit(call) {
    const request = call.params.record('request')
    const popcorn = findPopcorn(call.db, call.params.integer('id'))
    // A popcorn without a group ends as not found, like an unknown id, because the right to edit
    // hangs on being administrator of its group.
    const group = popcorn?.groupId ? findGroup(call.db, popcorn.groupId) : undefined
    if (!popcorn || !group) throw new Failure('上传码不存在', '404')
    requireAdministrator(call, group)

    const changed = request.record('popcornParams', undefined)
    // The stored settings come first, so members that the request leaves out survive, `groupId`
    // among them. A new `time` does not move `abateTime`, which changes only through its own
    // parameter.
    savePopcorn(call.db, {
      id: popcorn.id,
      abateTime: request.integer('abateTime', popcorn.abateTime),
      popcornParams: JSON.stringify({
        ...JSON.parse(popcorn.popcornParams),
        ...(changed && shareParams(changed)),
      }),
    })
    return { data: true }
  },

  get_valid_popcorn_list(call) {
    // `oneOf` compares texts, hence the conversion before the number is compared with `coupon`.
    // Coupons may be asked for several owners at once, home shares for one.
    const type = Number(call.params.oneOf('popcorn_type', ['100', '80']))
    if (type === coupon) {
      requireSelf(call, 'user_id')
      const coupons = validPopcorns(call.db, call.params.ids('owner_ids'), coupon)
      return { datalist: coupons.map(popcornRecord) }
    }
    const codes = validPopcorns(call.db, [call.params.integer('owner_id')], homeShare)
    // Codes of groups to which the caller does not belong are dropped silently, and so are codes
    // without a group.
    const readable = codes.filter(({ groupId }) => {
      const group = groupId === null ? undefined : findGroup(call.db, groupId)
      return group && isMember(call.db, call.uid, group)
    })
    return { datalist: readable.map(popcornRecord) }
  },
}

export const banners: Methods = {
  /** Nothing in the app sets one. */
  get_list: () => ({ datalist: [], total: 0 }),
}

export const activity: Methods = {
  getActivityById({ db, params }) {
    const found = findActivity(db, params.integer('id'))
    if (!found) return {}
    const { id, ownerId, name, description, startTime, endTime, data } = found
    return {
      data: { id, mktName: name, description, ownerUid: ownerId, startTime, endTime, mktData: data },
    }
  },
}

export const sharing: Methods = {
  create_invitation_token(call) {
    requireSelf(call, 'uid')
    const [inviteeUid] = requirePeople(call, [call.params.integer('invitee_uid')])
    return { data: invitationToken(call.db, call.uid, inviteeUid) }
  },

  /** The mini-program's own codes are drawn elsewhere; this one holds the link that opens the same page. */
  async get_mpa_code_unlimit({ params, origin }) {
    // Encoding keeps a slash in `app_id` from opening another path segment, and `searchParams`
    // does the same for a page with a query of its own. The length checked below is therefore the
    // encoded one, in which a Chinese character takes nine places.
    const link = new URL(`/open/ostrane/${encodeURIComponent(params.text('app_id'))}/proxy`, origin)
    link.searchParams.set('path', params.text('page'))
    link.searchParams.set('scene', params.text('scene'))
    // Drawing takes much longer for more, and no phone could read it.
    if (link.href.length > 1000) throw new Failure('二维码的内容过长')
    return { data: await QRCode.toDataURL(link.href, { width: 430 }) }
  },
}

export const shop: Methods = {
  /** Who supplies the user's shop, or sells there directly. */
  getCarrierProviderListByShopUid(call) {
    requireSelf(call, 'shopUid')
    // Turned into texts because `oneOf` compares texts; relations with any other attribute cannot
    // be asked for here.
    const bits = [PROVIDE, DISTRIBUTE].map((bit) => String(bit.value()))
    const toAttribute = Number(call.params.oneOf('relationAttr', bits))
    return {
      datalist: relationsOf(call.db, call.uid, { toAttribute }).map(({ personId }) => ({ uid: personId })),
    }
  },
}

/** The group that a code opens never changes with them. */
function shareParams(params: Params) {
  // `onlyGiven` matters to `edit`: an undefined `subject` spread over the stored settings would
  // replace the old one, and `JSON.stringify` would then drop it.
  return onlyGiven({ subject: params.text('subject', undefined), time: params.integer('time', undefined) })
}
