/*
 * Answers the calls about accounts, companies and their staff: profiles, sign-up by text message,
 * password resets, members, markets and tags. Handlers settle rights first and then go through the
 * store; changes that belong together share one transaction. Where a password changes, the hash is
 * made before that transaction, sessions end along with the change, and event streams end after
 * it. The entries with withoutSession serve callers who have not signed in, and two of them change
 * a password only after useSmsCode has dealt with the code.
 */
import type { Database } from 'better-sqlite3'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { changedPicture } from '../addresses'
import { type Call, type Methods, requireSession } from '../calls'
import { endStreams } from '../events/index'
import { Failure, noRight } from '../failure'
import { orderOf, pageOf } from '../lists'
import { requiredMobile } from '../mobiles'
import type { Params } from '../params'
import { digestPassword, hashPassword, isDigest, isPassword } from '../passwords'
import { companyCard, employeeRecord, groupRecord, memberRecord, userCard, userRecord } from '../records'
import {
  namedGroup,
  requireAdministrator,
  requireGroupInPlay,
  requireMember,
  requirePeople,
  requireSelf,
} from '../rights'
import { checkSmsCode, sendSmsCode, smsPurposes, useSmsCode } from '../smsCodes'
import {
  type Account,
  enterStaff,
  findAccount,
  findAccountByMobile,
  findKnownAccount,
  findRegisteredByMobile,
  ownPassword,
  passwordKeeper,
  plainMobile,
  saveOwnTags,
  savePassword,
  saveProfile,
  signUp,
} from '../store/accounts'
import { actionTagsOf } from '../store/actionTags'
import { joinTags } from '../store/contactTags'
import {
  addMember,
  createGroup,
  departmentIdsOf,
  type Group,
  groupInPlay,
  isAdministrator,
  isContactGroup,
  isIndividualGroup,
  isMember,
  rootGroupsOf,
  rootOf,
} from '../store/groups'
import { carriers, companyOrder, findCarrier, findCompanies, marketsOf } from '../store/markets'
import { countMembers, membersOf, saveNickname } from '../store/members'
import { endSessions } from '../store/sessions'

const { COMPANY } = UserGroupConstants.Type

export const manager: Methods = {
  get_by_uid(call) {
    const account = findKnownAccount(call.db, call.uid, call.params.integer('uid', call.uid))
    // An account that is not found gives an empty answer, not a failure.
    return account ? { data: accountRecord(call, account) } : {}
  },

  get_user_with_belongs(call) {
    const account = findKnownAccount(call.db, call.uid, call.params.integer('uid', call.uid))
    if (!account) return {}
    // Keeps the companies alone; the other root groups of the account are not shown as employers.
    const companies = rootGroupsOf(call.db, account.uid).filter(({ type }) => type === COMPANY.value())
    return { data: { ...accountRecord(call, account), belongs: companies.map(companyAddress) } }
  },

  get_by_type({ db, params }) {
    // Mobile is the one type accepted. Any other is refused before the lookup.
    params.oneOf('type', ['mobile'])
    const account = findRegisteredByMobile(db, params.text('account', ''))
    return account ? { data: userCard(account) } : {}
  },

  async edit(call) {
    const request = call.params.record('editRequest')
    // An empty password counts as none: checking, hashing and the ending of sessions are then
    // skipped, and just the profile is saved.
    const digest = request.text('password', undefined)
    // Hashed as it is, anything else would be a password that no sign-in sends.
    if (digest && !isDigest(digest)) throw request.broken('password')

    // Asked before the hashing, so that a caller without the right is refused without that work.
    // The transaction asks again, because this answer may be out of date by then.
    editableAccount(call, Boolean(digest))
    // Transactions of better-sqlite3 run synchronously and cannot await, so the hash must be ready
    // before one starts.
    const password = digest && (await hashPassword(digest))
    const uid = call.db.transaction(() => {
      // Hashing takes a while, in which the account, the rights on it and the session may have changed.
      if (password) requireSession(call)
      // From here on this fresh account counts. The profile is built from it, so a change saved
      // during the hashing is not overwritten with older values.
      const account = editableAccount(call, Boolean(digest))
      saveProfile(
        call.db,
        account,
        request.name('name', account.name),
        changedProfile(call, account, request),
      )
      if (password) {
        savePassword(call.db, account.uid, password)
        endSessions(call.db, account.uid, call.params.text('session'))
      }
      return account.uid
    })()
    // Streams end after the commit; had the transaction thrown, they would go on with the old
    // password still valid.
    if (password) endStreams(call.db, uid)
    return { data: true }
  },

  signIn: {
    async withoutSession({ db, params, from }) {
      const request = params.record('signInRequest')
      const mobile = requiredMobile(request, 'mobile')
      const digest = digestPassword(request.text('password'))
      const given = request.name('name', mobile)
      // A name that is merely the same mobile written differently is stored in its plain form.
      const name = plainMobile(given) === mobile ? mobile : given

      const code = request.text('smsCaptcha')
      // Tells whether the mobile has this very password already. It is passed as a function, so
      // useSmsCode asks at the moment it needs the answer. When that call yields true, the handler
      // reports success without hashing, signing up or ending sessions again.
      const stands = () => hasPassword(db, mobile, digest)
      if (await useSmsCode(db, { mobile, from }, 'REGISTER_VERIFY', code, stands)) return { data: true }
      const password = await hashPassword(digest)
      // Account, company and ended sessions stand or fall together: if the company cannot be
      // created, no account is left behind without it.
      const uid = db.transaction(() => {
        const uid = signUp(db, { mobile, name, password })
        if (request.flag('company')) {
          createGroup(db, { type: COMPANY.value(), ownerId: uid, groupName: name })
        }
        // His company may have been signed in with the password that it had given him.
        endSessions(db, uid, '')
        return uid
      })()
      endStreams(db, uid)
      return { data: true }
    },
  },

  sendCaptcha: {
    withoutSession({ db, params }) {
      sendSmsCode(db, requiredMobile(params, 'mobile'), params.oneOf('type', smsPurposes))
      return { data: true }
    },
  },

  checkCaptcha: {
    async withoutSession({ db, params, from }) {
      const purpose = params.oneOf('type', smsPurposes)
      // The result is not used, so a wrong code reaches the caller only as a thrown failure.
      await checkSmsCode(
        db,
        { mobile: requiredMobile(params, 'mobile'), from },
        purpose,
        params.text('captcha'),
      )
      return { data: true }
    },
  },

  resetPassword: {
    async withoutSession({ db, params, from }) {
      const mobile = requiredMobile(params, 'mobile')
      const digest = digestPassword(params.text('password'))

      const code = params.text('smsCaptcha')
      const stands = () => hasPassword(db, mobile, digest)
      // As in signIn, a true answer means that the new password stands already, and nothing more
      // is done.
      if (await useSmsCode(db, { mobile, from }, 'PWD_RESET', code, stands)) return { data: true }
      const password = await hashPassword(digest)
      // The account is looked up after the code has been dealt with, so a mobile without an
      // account is not reported before that step.
      const account = findRegisteredByMobile(db, mobile)
      if (!account) throw new Failure('该手机号尚未注册')
      ownPassword(db, account.uid, password)
      endSessions(db, account.uid, params.text('session', ''))
      endStreams(db, account.uid)
      return { data: true }
    },
  },

  async add_employee(call) {
    // The right to take people in is settled before the request is read or a password hashed.
    const company = staffGroup(call)
    const request = call.params.record('request')
    const mobile = requiredMobile(request, 'mobile')
    const name = request.name('name')
    const nickname = request.name('nickname', '')
    const typed = request.text('password', undefined)

    // Some callers send the text, others its digest.
    const digest = typed && (isDigest(typed) ? typed : digestPassword(typed))
    // Without a typed password, or with an empty one, the person is entered with no password at
    // all.
    const password = digest ? await hashPassword(digest) : undefined
    const uid = call.db.transaction(() => {
      // The company uses || where the other profile fields use ??, so an empty text falls back to
      // the name of the group as a missing one does. An empty email, address or job stays empty.
      const uid = enterStaff(call.db, {
        mobile,
        name,
        password,
        companyId: company.id,
        profile: {
          email: request.changedText('email') ?? '',
          address: request.changedText('address') ?? '',
          company: request.changedText('company') || company.groupName,
          job: request.changedText('job') ?? '',
        },
      })
      // Entering the person, the membership and the nickname share the transaction, so a failure
      // leaves nobody half employed.
      addMember(call.db, company.id, uid)
      saveNickname(call.db, company.id, uid, nickname)
      return uid
    })()
    return { data: employeeRecord(findAccount(call.db, uid)!) }
  },

  add_exist_employee(call) {
    const company = staffGroup(call)
    const [uid] = requirePeople(call, [call.params.integer('employee_uid')])
    // A group_id of 0 or none means that the person joins the company without a department.
    const department = call.params.integer('group_id', 0) ? namedGroup(call, 'group_id') : undefined
    // The department must hang under the company in play. Otherwise an administrator of one
    // company could put people into a department of another.
    if (department && rootOf(call.db, department).id !== company.id) throw noRight()

    call.db.transaction(() => {
      addMember(call.db, company.id, uid)
      if (department) addMember(call.db, department.id, uid)
    })()
    return { data: true }
  },

  get_employee_list(call) {
    // Without a group_id the list is that of the whole group in play.
    const isWhole = !call.params.integer('group_id', 0)
    const group = isWhole ? requireGroupInPlay(call, 'manager_uid') : namedGroup(call, 'group_id')
    // Applies to both ways of naming the group, so it stands after the choice.
    requireMember(call, group)
    const datalist = membersOf(call.db, group.id).map(employeeRecord)
    // The list is not paged, hence its length is the total.
    return { datalist, total: datalist.length }
  },

  get_employee_list_count(call) {
    return { total: countMembers(call.db, namedGroup(call, 'owner_gid').id) }
  },

  get_root_group_list(call) {
    const type = call.params.oneOf('type', ['all', 'owner', 'belong'])

    // Comparing two booleans covers both remaining types. For a group of the caller's own the left
    // side is true, which equals type === 'owner' for "owner" and differs from it for "belong".
    const groups = rootGroupsOf(call.db, call.uid).filter(
      ({ ownerId }) => type === 'all' || (ownerId === call.uid) === (type === 'owner'),
    )
    return {
      datalist: mainCompanyLast(groups, call.uid).map(groupRecord),
      total: groups.length,
      keepNames: true,
    }
  },

  get_user_x_groups(call) {
    const group = namedGroup(call, 'group_id')
    const isInside = isMember(call.db, call.uid, group)
    // A contact group is closed to outsiders. Other groups answer them too, and memberRecord is
    // then told that the reader is not inside.
    if (isContactGroup(group) && !isInside) throw noRight()
    const members = membersOf(call.db, group.id).map((member) => memberRecord(member, isInside))
    return { data: { members }, keepNames: true }
  },

  get_carrier({ db, params }) {
    const carrier = findCarrier(db, params.integer('uid'))
    return carrier ? { data: marketRecord(carrier) } : {}
  },

  get_carrier_list({ db, params }) {
    return { datalist: carriers(db, pageOf(params.record('query'))).map(marketRecord) }
  },

  get_carrier_list_for_user({ db, params, uid }) {
    return { datalist: marketsOf(db, uid, pageOf(params.record('query'))).map(marketRecord) }
  },

  getShopList({ db, params }) {
    const search = params.record('search')
    // An empty keyword and carrier 0 are the defaults when the search leaves them out.
    const { companies, total } = findCompanies(
      db,
      { keywords: search.text('keywords', ''), carrierUid: search.integer('carrierUid', 0) },
      orderOf(params, companyOrder, 'rank desc'),
      pageOf(params),
    )
    return { datalist: companies.map(companyCard), total }
  },

  set_user_cust_tags(call) {
    requireSelf(call, 'uid')
    call.params.oneOf('type', ['self'])
    saveOwnTags(call.db, call.uid, joinTags(call.params.texts('tags')))
    return { data: true }
  },

  get_user_cust_tags(call) {
    requireSelf(call, 'uid')
    call.params.oneOf('type', ['self'])
    const tags = findAccount(call.db, call.uid)?.ownTags
    return tags ? { data: tags } : {}
  },

  get_user_action_tag_list(call) {
    requireSelf(call, 'uid')
    return { datalist: actionTagsOf(call.db, call.uid) }
  },

  get_user_recommend_tags({ db, uid }) {
    // Joining no tags gives an empty text, so an account without tags is answered like a missing
    // one, without data.
    const tags = findAccount(db, uid)?.profile.tags.join(',')
    return tags ? { data: tags } : {}
  },
}

/**
 * A mobile without an account passes undefined on as the stored password.
 */
const hasPassword = (db: Database, mobile: string, digest: string) =>
  isPassword(digest, findAccountByMobile(db, mobile)?.password)

function accountRecord(call: Call, account: Account) {
  // The departments are those within the company in play; without one the list is empty, whatever
  // other groups the account is in.
  const company = groupInPlay(call.db, call)
  const groupIds = company ? departmentIdsOf(call.db, account.uid, company.id) : []
  // The full record goes to the account itself alone, a card to anybody else.
  const record = account.uid === call.uid ? userRecord(account) : userCard(account)
  return { ...record, groupIds }
}

function companyAddress(company: Group) {
  // ext must hold valid JSON. The defaults fill in members that are missing, but not ones that are
  // null.
  const { address = '', contactPhone = [], contactEmail = [] } = JSON.parse(company.ext)
  return { company: company.groupName, address, contactPhone, contactEmail }
}

/** The companies that the caller manages and the account works for. Their owner is nobody's staff. */
function companiesManaging(call: Call, account: Account): Group[] {
  return rootGroupsOf(call.db, account.uid).filter(
    (group) =>
      group.type === COMPANY.value() &&
      group.ownerId !== account.uid &&
      isAdministrator(call.db, call.uid, group),
  )
}

/** The account that the call names, which the caller may change. */
function editableAccount(call: Call, withPassword: boolean): Account {
  const account = findAccount(call.db, call.params.integer('uid', call.uid))
  if (!account) throw new Failure('用户不存在', '404')
  // People may change their own account, password included, without any company being asked.
  if (account.uid === call.uid) return account

  const companies = companiesManaging(call, account)
  if (!companies.length) throw noRight()
  // Managing one of the person's companies is enough for the profile. The password takes more: the
  // company that keeps it must be among those the caller manages.
  if (withPassword && !companies.some(({ id }) => id === passwordKeeper(account))) {
    throw new Failure('该账号的密码只能由本人修改', '403')
  }
  return account
}

const texts = ['job', 'wxid', 'sign', 'company', 'address', 'contacter', 'home', 'about'] as const
const lists = ['userContactPhone', 'contactPhone', 'userContactEmail', 'contactEmail'] as const

function changedProfile({ origin }: Call, { profile }: Account, request: Params) {
  // Starts from a copy, so fields that the request does not mention keep their values and the
  // account itself stays untouched.
  const changed = { ...profile }
  changed.avatar = changedPicture(request, 'avatarUrl', origin) ?? profile.avatar
  for (const name of ['logo', 'banner'] as const) {
    changed[name] = changedPicture(request, name, origin) ?? profile[name]
  }
  // With ?? an empty text replaces the old one, so a field can be cleared; just a missing one
  // keeps it.
  for (const name of texts) changed[name] = request.changedText(name) ?? profile[name]
  for (const name of lists) {
    // A contact form that was left empty sends a list without a text in it.
    const given = request.changedTexts(name)?.filter((text) => text.trim())
    // A list such as ["", " "] is empty after the filter and keeps the old contacts, so this way
    // they can be replaced but not cleared.
    if (given?.length) changed[name] = given
  }
  const tags = request.changedTexts('tags')
  // Unlike the contacts, tags can be cleared: an empty list counts as a change.
  if (tags) changed.tags = tags.filter((tag) => tag.trim())
  return changed
}

/** The company or social group whose administrators take people in. */
function staffGroup(call: Call): Group {
  // The group in play must exist and the caller administer it before its type is looked at.
  const group = requireAdministrator(call, requireGroupInPlay(call))
  if (isIndividualGroup(group)) throw new Failure('请先切换到要添加成员的组织')
  return group
}

/**
 * The app starts with the last company in this list that the user owns, and he hardly means the one that he
 * founded beside his first.
 */
function mainCompanyLast(groups: Group[], uid: number): Group[] {
  const own = groups.filter(({ ownerId }) => ownerId === uid)
  const companies = own.filter(({ type }) => type === COMPANY.value())
  // Given a social group S and companies A and B of his own, in this order, and a foreign group X,
  // the result is S, B, A, X: A is the last company that he owns. The reversal works on the
  // filtered copy, so the caller's list keeps its order.
  return [
    ...own.filter((group) => !companies.includes(group)),
    ...companies.reverse(),
    ...groups.filter((group) => !own.includes(group)),
  ]
}

function marketRecord({ uid, name, profile: { logo, about } }: Account) {
  return { uid, name, logo, about }
}
