/*
 * Fills the demo database with the people around the main company: its customers, the followers of
 * its owner, and the private contacts of the demo customer. addContacts is the way in: it works
 * through the customers, then hands over to addFollowers and addCustomerSide. Mobile numbers are
 * counted up from the position in a list, and the demo conversations find two customers by those
 * numbers, so the order of the customers is part of the data. Who gets a password and how old a
 * remark is depend on the position too.
 */
import type { Database } from 'better-sqlite3'
import { UserRelationConstants } from '@/constants/UserRelationConstants'
import { createAccount, saveOwnTags } from '../store/accounts'
import { noteActionTags } from '../store/actionTags'
import { createContactGroup, putIntoContactGroups } from '../store/contactGroups'
import { saveGroupContact } from '../store/groupContacts'
import { individualGroupOf, rootGroupsOf } from '../store/groups'
import { addFan } from '../store/members'
import { changeRelation, saveContact } from '../store/relations'
import { addRemark } from '../store/remarks'
import { addPerson, demoUids, mainCompany } from './people'

/**
 * Plain numbers, the form in which changeRelation gets them; the sum of both adds both in one
 * call.
 */
const follow = UserRelationConstants.Attribute.FOLLOW.numberValue()
const customer = UserRelationConstants.Attribute.CUSTOMER.numberValue()
const day = 24 * 60 * 60 * 1000

/**
 * Whatever is not taken out by name in addContacts goes into the profile and onto the card, so a
 * new field here ends up there as well.
 */
interface Person {
  name: string
  company: string
  job: string
  address: string
  /**
   * Several tags stand in one string, with a comma between them.
   */
  tag: string
  /** Contact group of the company's owner. */
  group?: string
  /**
   * Oldest first: each remark is dated one day after the one before it.
   */
  remarks?: string[]
}

/** The company's customers. */
const customers: Person[] = [
  {
    name: '安晓东',
    company: '安居装饰工程有限公司',
    job: '采购经理',
    address: '杭州市拱墅区莫干山路1418号',
    tag: 'A类客户,装修公司',
    group: '装修公司',
    remarks: ['看过黑胡桃餐桌样品，要二十套的阶梯报价', '报价已发，月底前答复'],
  },
  {
    name: '白若兰',
    company: '兰舍民宿',
    job: '创始人',
    address: '湖州市德清县莫干山镇',
    tag: 'A类客户,民宿',
    group: '民宿酒店',
    remarks: ['十二间客房整体软装，喜欢浅色橡木'],
  },
  {
    name: '蔡明哲',
    company: '明哲建筑设计事务所',
    job: '主案设计师',
    address: '上海市静安区威海路755号',
    tag: 'B类客户,设计师',
    group: '设计师',
  },
  { name: '邓丽华', company: '', job: '', address: '杭州市滨江区江南大道', tag: 'C类客户,业主' },
  {
    name: '方远',
    company: '远方精品酒店',
    job: '工程总监',
    address: '苏州市姑苏区平江路',
    tag: 'A类客户,酒店',
    group: '民宿酒店',
    remarks: ['五月开工，需要防火检测报告'],
  },
  {
    name: '高建民',
    company: '红枫家居广场',
    job: '招商经理',
    address: '宁波市鄞州区环城南路',
    tag: '经销商',
  },
  { name: '胡蓉', company: '', job: '', address: '绍兴市越城区', tag: 'B类客户,业主' },
  {
    name: '江一帆',
    company: '一帆办公空间',
    job: '总经理',
    address: '杭州市余杭区文一西路',
    tag: 'B类客户,办公',
  },
  { name: '李雪梅', company: '', job: '教师', address: '杭州市上城区', tag: 'C类客户,业主' },
  {
    name: '马骏',
    company: '骏达物流有限公司',
    job: '业务主管',
    address: '杭州市萧山区',
    tag: '供货商',
    group: '供应商',
  },
  {
    name: '欧阳静',
    company: '静观茶室',
    job: '主理人',
    address: '杭州市西湖区龙井路',
    tag: '意向客户',
    remarks: ['想定做一张三米茶桌，约了周六来看木料'],
  },
  { name: '秦朗', company: '朗域地产', job: '精装部经理', address: '南京市建邺区', tag: 'A类客户,地产' },
  {
    name: '宋雨薇',
    company: '薇光儿童中心',
    job: '园长',
    address: '嘉兴市南湖区',
    tag: '意向客户,学校',
  },
  { name: '王海涛', company: '', job: '', address: '杭州市临平区', tag: 'C类客户,业主' },
  {
    name: '杨柳',
    company: '柳岸设计',
    job: '设计师',
    address: '无锡市滨湖区',
    tag: 'B类客户,设计师',
    group: '设计师',
  },
  { name: '3号门店陈姐', company: '古墩路门店', job: '店长', address: '杭州市西湖区古墩路', tag: '经销商' },
]

/** People who follow the owner; the first ones know him well enough to be his contacts. */
const followers = [
  { name: '顾北辰', job: '家居博主', tag: '媒体' },
  { name: '罗薇', job: '展会策划', tag: '会展' },
  { name: '唐子昂', job: '软装设计师', tag: '设计师' },
  { name: '魏小川', job: '木工爱好者' },
  { name: '徐佳宁', job: '民宿老板' },
  { name: '余文乐', job: '建材经销商' },
]

export function addContacts(db: Database, password: string) {
  const company = mainCompany(db)
  const { owner } = demoUids
  // Ids by group name, so that the second 设计师 in the list joins the group made for the first.
  const groups = new Map<string, number>()

  // What remains in details is company, job and address. Index 0, 3, 6 and so on get a password
  // and a profile; for the others the spread of false adds nothing.
  customers.forEach(({ name, tag, group, remarks = [], ...details }, index) => {
    // Index 0 gives 13800001201 and index 3 gives 13800001204, the two numbers that
    // addConversations looks up. New customers therefore belong at the end of the list.
    const mobile = String(13800001201 + index)
    // Not every customer has the app.
    const personId = addPerson(db, {
      name,
      mobile,
      ...(index % 3 === 0 && { password, profile: details }),
    })
    // The card holds the mobile number and the details even of those for whom addPerson got no
    // profile.
    saveGroupContact(
      db,
      { groupId: company.id, personId, addedBy: owner },
      { nickname: name, tag, card: { ...details, mobile } },
    )
    if (group) {
      if (!groups.has(group)) {
        // The size is read before the new group is in the map, so the first three groups get one
        // colour each. The fourth, 供应商, finds size 3, and 3 % 3 = 0 starts again with the first
        // colour.
        const remark = JSON.stringify({ color: ['#88BF42', '#F5A953', '#3DBAFF'][groups.size % 3] })
        groups.set(group, createContactGroup(db, company, { uid: owner, groupName: group, remark }))
      }
      putIntoContactGroups(db, [groups.get(group)!], [personId])
    }
    // The first customer's two remarks are 20 and 19 days old, the one at index 10 is 10 days old.
    // The sum of index and order has to stay below 20, or the date is no longer in the past.
    remarks.forEach((content, order) =>
      addRemark(db, {
        creator: owner,
        groupId: company.id,
        personId,
        content,
        cdate: Date.now() - (20 - index - order) * day,
      }),
    )
  })

  addFollowers(db, password)
  addCustomerSide(db)
}

/**
 * Everybody in the list follows the owner, and index 0, 2 and 4 become fans of the company as
 * well. The account called designer here is the one that addCustomerSide works for.
 */
function addFollowers(db: Database, password: string) {
  const { owner, customer: designer, organiser } = demoUids
  const company = mainCompany(db)
  followers.forEach(({ name, job, tag }, index) => {
    const uid = addPerson(db, { name, mobile: String(13800001301 + index), password, profile: { job } })
    changeRelation(db, uid, owner, { add: follow })
    if (index % 2 === 0) addFan(db, company.id, uid)
    // Without a tag somebody stays a mere follower: no contact is saved, and the owner does not
    // follow back.
    if (!tag) return
    saveContact(db, owner, uid, { tag, card: {} })
    changeRelation(db, owner, uid, { add: follow })
  })

  saveContact(db, owner, organiser, { tag: '会展', card: { remark: '展友会的组织者，春秋两季拼展位找他' } })
  saveContact(db, owner, designer, { tag: '设计师,意向客户', card: { source: 'WX_MPA' } })
  // The two directions differ: to the owner the designer is also a customer, while she only
  // follows him.
  changeRelation(db, owner, designer, { add: customer + follow })
  changeRelation(db, designer, owner, { add: follow })
  // Groups that the organiser does not own are passed over.
  for (const group of rootGroupsOf(db, organiser))
    if (group.ownerId === organiser) addFan(db, group.id, designer)
}

/** Somebody without a company has contacts of his own, too. */
function addCustomerSide(db: Database) {
  const uid = demoUids.customer
  const people = [
    { name: '陈老板', personId: demoUids.owner, tag: '供应商', card: { remark: '实木定制，交货准时' } },
    { name: '木工刘师傅', tag: '施工', card: { mobile: '13800001401' } },
    { name: '业主吴女士', tag: '业主', card: { mobile: '13800001402', address: '杭州市西湖区文三路' } },
  ]
  // Belongs to the individual group of this account, whereas the groups in addContacts belong to
  // the company.
  const group = createContactGroup(db, individualGroupOf(db, uid), {
    uid,
    groupName: '合作伙伴',
    remark: JSON.stringify({ color: '#3DBAFF' }),
  })
  // The default is evaluated only where personId is absent. The owner thus keeps his account, and
  // the other two get a new one with just a name; their mobile numbers stand on the cards alone.
  for (const { name, tag, card, personId = createAccount(db, { name }) } of people) {
    saveContact(db, uid, personId, { nickname: name, tag, card })
    if (tag !== '业主') putIntoContactGroups(db, [group], [personId])
  }
  saveOwnTags(db, uid, '小户型,原木风,阳台')
  noteActionTags(db, uid, ['家居', '原木', '家居', '客厅'])
}
