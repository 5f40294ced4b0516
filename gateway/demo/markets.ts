/*
 * Fills the directory with markets, companies and something to promote. Each market is a person
 * marked as a carrier, and companies enter a market through the uid of their owner. The carriers
 * are therefore created first, then the companies with their owners, and at last the demo owner
 * joins and gets an activity and a coupon.
 */
import type { Database } from 'better-sqlite3'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { createGroup } from '../store/groups'
import { createActivity } from '../store/marketing'
import { addCarrier, enterMarket } from '../store/markets'
import { coupon, createPopcorn } from '../store/popcorns'
import { addPerson, demoUids } from './people'

const day = 24 * 60 * 60 * 1000

const markets = [
  { name: '华东家居产业市场', about: '家具、软装与全屋定制厂商的选品市场' },
  { name: '长三角建材联盟', about: '板材、五金、涂料一站采购' },
  { name: '江南会展服务市场', about: '展位设计、搭建与物料租赁' },
]

/** Companies that are in the directory but have nobody here to sign in as. */
const companies = [
  {
    owner: '潘国强',
    name: '湖州同心竹业有限公司',
    short: '同心竹业',
    tag: '竹材,建材',
    phone: '0572-87001501',
  },
  {
    owner: '任思远',
    name: '上海远见照明科技有限公司',
    short: '远见照明',
    tag: '灯具',
    phone: '021-87001502',
  },
  {
    owner: '田园',
    name: '苏州云锦布艺有限公司',
    short: '云锦布艺',
    tag: '软装,窗帘',
    phone: '0512-87001503',
  },
  {
    owner: '夏春生',
    name: '嘉兴春生五金制品厂',
    short: '春生五金',
    tag: '五金,建材',
    phone: '0573-87001504',
  },
]

export function addMarkets(db: Database, password: string) {
  const carriers = markets.map(({ name, about }, index) => {
    // The three markets get 13800001601 to 13800001603, apart from the company owners, who count
    // up from 13800001501.
    const mobile = String(13800001601 + index)
    const uid = addPerson(db, { name, mobile, password, profile: { about } })
    addCarrier(db, uid)
    return uid
  })
  companies.forEach(({ owner, name, short, tag, phone }, index) => {
    const ownerId = addPerson(db, {
      name: owner,
      mobile: String(13800001501 + index),
      password,
      profile: { company: name, job: '总经理' },
    })
    // The group needs the uid of its owner, so the person is added before it.
    createGroup(db, {
      type: UserGroupConstants.Type.COMPANY.numberValue(),
      ownerId,
      groupName: name,
      shortName: short,
      tag,
      ext: JSON.stringify({ contacter: owner, contactPhone: [phone] }),
    })
    // The remainder deals the companies out in turn: indexes 0, 1 and 2 get a market each, and
    // index 3 goes back to the first, as 3 % 3 is 0.
    enterMarket(db, ownerId, carriers[index % carriers.length])
  })
  enterMarket(db, demoUids.owner, carriers[0])

  // Activity and coupon share one period, which starts when this step runs and ends 60 days later.
  const startTime = Date.now()
  const endTime = startTime + 60 * day
  createActivity(db, {
    ownerId: demoUids.owner,
    name: '新品实木餐桌品鉴会',
    description: '到店体验六款新品，现场下单享工厂价',
    startTime,
    endTime,
    data: JSON.stringify({ image: [], data: { area: '杭州市余杭区', address: '良渚街道古墩路1888号' } }),
  })
  createPopcorn(db, {
    type: coupon,
    ownerId: demoUids.owner,
    popcornParams: JSON.stringify({ name: '定制满两万减八百', startTime, endTime }),
    abateTime: endTime,
  })
}
