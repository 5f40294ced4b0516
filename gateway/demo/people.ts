/*
 * Creates the first demo accounts, the company of the owner and a social group, and holds the
 * names, numbers and uids by which other demo code refers to them. addPeople does the writing and
 * runs before mainCompany, which looks the company up through the owner's fixed uid. addPerson
 * serves accounts added later and reuses one that already has the mobile number.
 */
import type { Database } from 'better-sqlite3'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { createAccount, findAccountByMobile, type NewAccount, ownPassword } from '../store/accounts'
import { addMember, createGroup, type Group, groupInPlay } from '../store/groups'

/**
 * Shared by demoSignIns and addPeople, so the sign-ins on offer match the accounts created.
 */
const owner = { mobile: '13800001001', name: '陈建国' }
const customer = { mobile: '13800001002', name: '周雨桐' }
const company = '杭州栖木家居有限公司'

/** The accounts that the start command offers for signing in. */
export const demoSignIns = [
  { ...owner, role: `owner of ${company}` },
  { ...customer, role: 'without a company' },
]

/** The first accounts of a data folder, whatever people changed on them since. */
export const demoUids = { owner: 1001, customer: 1002, organiser: 1003 }

/**
 * The exclamation mark asserts that a group is found, so callers need the owner and the company to
 * exist already.
 */
export const mainCompany = (db: Database): Group => groupInPlay(db, { uid: demoUids.owner }, demoUids.owner)!

/** Answers the uid. In a data folder that is in use the number may be taken already. */
export const addPerson = (db: Database, account: NewAccount & { mobile: string }): number =>
  findAccountByMobile(db, account.mobile)?.uid ?? createAccount(db, account)

/**
 * The accounts are created in the order of demoUids: owner, customer, organiser. Keep that order,
 * as the returned uids are not compared with those constants.
 */
export function addPeople(db: Database, password: string) {
  const ownerId = createAccount(db, {
    ...owner,
    password,
    profile: {
      email: 'chen.jianguo@qimu.example',
      company,
      address: '浙江省杭州市余杭区良渚街道古墩路1888号',
      job: '总经理',
      wxid: 'qimu_chen',
      sign: '好木头，住得久',
      about: '做了二十年实木家具，从选材到安装都亲自把关。',
    },
  })
  const customerId = createAccount(db, {
    ...customer,
    password,
    profile: {
      email: 'zhouyutong@mail.example',
      address: '浙江省杭州市西湖区文三路',
      job: '自由室内设计师',
      sign: '让小房子也有大阳台',
      tags: ['室内设计'],
    },
  })
  // Everybody else may still sign up.
  for (const uid of [ownerId, customerId]) ownPassword(db, uid, password)
  const organiserId = createAccount(db, {
    name: '何志远',
    mobile: '13800001003',
    password,
    profile: { job: '展会策划', address: '浙江省杭州市滨江区', tags: ['会展'] },
  })

  // The ext has to stay JSON with an address, because addOrganisation parses it and copies the
  // address into each staff profile.
  createGroup(db, {
    type: UserGroupConstants.Type.COMPANY.value(),
    ownerId,
    groupName: company,
    shortName: '栖木家居',
    description: '实木家具的设计、生产与全屋定制',
    tag: '家居,定制',
    ext: JSON.stringify({
      address: '浙江省杭州市余杭区良渚街道古墩路1888号',
      contacter: owner.name,
      website: 'https://qimu.example',
      contactPhone: ['0571-88001001'],
      contactEmail: ['service@qimu.example'],
    }),
  })
  const socialGroup = createGroup(db, {
    type: UserGroupConstants.Type.SOCIAL.value(),
    ownerId: organiserId,
    groupName: '长三角家居展友会',
    shortName: '展友会',
    description: '参展经验、展位拼租和新品消息',
    tag: '家居,会展',
  })
  addMember(db, socialGroup, ownerId)
}
