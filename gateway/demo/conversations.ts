/*
 * Writes the demo chats as messages of past days, from short scripts in which the first character
 * of a line names its author. addConversations chooses the two parties of a chat, addTalk turns
 * the lines into dated messages, and contentOf decides whether a line is plain text, a material or
 * a comment on one. People and materials have to be in the database before: a customer who isn't
 * found is skipped, and a material that isn't found becomes plain text.
 */
import type { Database } from 'better-sqlite3'
import { shownTitle } from '@/design/title'
import { subjectOf } from '../materials/readers'
import { findAccountByMobile } from '../store/accounts'
import { addMessage, type Party } from '../store/conversations'
import { findMaterials } from '../store/materials'
import { demoUids, mainCompany } from './people'

const minute = 60 * 1000
const day = 24 * 60 * minute

/** Days ago, then the messages of that day: "<" from the customer, ">" from the company, "+" from its salesman. */
type Talk = [daysAgo: number, lines: string[]][]

/** "[…]" stands for the material of that name; a text behind it is a comment on it. */
const designer: Talk = [
  [
    9,
    [
      '<您好，我是做小户型设计的，朋友推荐了你们家的实木家具',
      '>周小姐您好，我是栖木的陈建国。您这次是自己用还是给客户做？',
      '<给客户做，滨江一套 78 平的两居',
      '<餐厅只有 2.4 米宽，六人桌放得下吗？',
      '>放得下。我们有一张可以拉开的餐桌，平时 1.3 米，来客人拉到 1.8 米',
      '>[黑胡桃餐厅系列]',
      '<[黑胡桃餐厅系列]第三页那张圆角的，有白蜡木的吗？',
      '>有的，白蜡木和橡木都能做，价格比黑胡桃低两成左右',
    ],
  ],
  [
    7,
    [
      '<客户很喜欢圆角的那款，想看看实物',
      '>欢迎到良渚的工厂来，样品都在二楼',
      '<周六上午方便吗？',
      '>方便，十点我在门口等您。车可以停在院子里',
      '<好的，我带客户一起过去',
    ],
  ],
  [
    4,
    [
      '<今天辛苦您了，客户对木料特别满意',
      '>应该的。您要的色板我让同事寄出了',
      '+周小姐您好，我是销售部的吴俊杰，色板已经发顺丰，明天到',
      '<收到，谢谢！',
      '<椅子的坐垫能换成亚麻吗？',
      '+可以，亚麻有米白、浅灰、燕麦三种颜色',
      '<那就燕麦色',
    ],
  ],
  [
    2,
    [
      '+报价单做好了：餐桌一张、餐椅六把，含送货安装一共 18600 元',
      '<比预算高一点，能不能优惠一些？',
      '>您是设计师渠道，按九五折算，17670 元',
      '<可以，我今天和客户确认',
      '>不急，这个价格给您留到月底',
    ],
  ],
  [
    0.08,
    [
      '<客户确认了，下周可以签合同',
      '>太好了！合同我今天发给您',
      '<交货期大概多久？',
      '>四十天左右，含上门安装',
      '<好的。阳台还想做一组矮柜，有合适的款式推荐吗？',
    ],
  ],
]

const purchaser: Talk = [
  [
    3,
    [
      '<陈总，二十套餐桌的阶梯报价出来了吗？',
      '>出来了，十套以上九折，二十套八八折',
      '<收到，我这边走一下流程',
      '>好的，有问题随时找我',
    ],
  ],
]

const homeOwner: Talk = [
  [
    5,
    ['<你好，书柜的门板有点响，是不是要调一下？', '+您好，是铰链松了，我约师傅周四上门，免费的', '<好的谢谢'],
  ],
]

const organiser: Talk = [
  [
    6,
    [
      '<建国，秋季展的展位图出来了，给你留了靠门的位置',
      '>太感谢了，还是 36 平的吗？',
      '<对，和去年一样大',
      '>行，周五之前把定金打过去',
    ],
  ],
]

/** What was there before somebody could read it counts as read. */
export function addConversations(db: Database) {
  const company = mainCompany(db)
  // As a party, the company has its group id and uid 0, while a person has gid 0 and a uid. Which
  // of the staff wrote a line is kept in its author.
  const staff = { gid: company.id, uid: 0 }
  db.prepare('UPDATE messageCopies SET isRead = 1').run()

  // The numbers that addContacts gives to index 0 and 3 of its customers.
  const customers: [mobile: string, Talk][] = [
    ['13800001201', purchaser],
    ['13800001204', homeOwner],
  ]
  for (const [mobile, talk] of customers) {
    const person = findAccountByMobile(db, mobile)
    if (person) addTalk(db, staff, person.uid, talk)
  }
  // A private chat: the owner himself is the party instead of the company, and the organiser takes
  // the customer's place.
  addTalk(db, { gid: 0, uid: demoUids.owner }, demoUids.organiser, organiser)
  db.prepare('UPDATE messageCopies SET isRead = 1').run()

  // Has to be the last talk, because the update below spares the newest message, which is then the
  // designer's question about the balcony.
  addTalk(db, staff, demoUids.customer, designer)
  db.prepare(`UPDATE messageCopies SET isRead = 1 WHERE messageId < (SELECT max(id) FROM messages)`).run()
}

function addTalk(db: Database, own: Party, customer: number, talk: Talk) {
  const { owner } = demoUids
  // Without an account for this number, the owner speaks the salesman's lines.
  const salesman = findAccountByMobile(db, '13800001101')?.uid ?? owner
  const authors = { '<': customer, '>': owner, '+': salesman }
  // Messages are added in the order of the script, so its days have to run from the oldest to the
  // newest for ids and dates to rise together.
  for (const [daysAgo, lines] of talk) {
    lines.forEach((line, index) => {
      // Each line needs one of the three signs in front; with another character there would be no
      // author.
      const author = authors[line[0] as keyof typeof authors]
      const person = { gid: 0, uid: customer }
      const [from, to] = author === customer ? [person, own] : [own, person]
      // Lines are three minutes apart. 0.08 days are 115.2 minutes, so the fifth line of that
      // talk, 12 minutes later, is about 103 minutes old. Rounding keeps the milliseconds whole
      // for such fractions.
      const cdate = Math.round(Date.now() - daysAgo * day + index * 3 * minute)
      addMessage(db, from, to, { author, cdate, ...contentOf(db, line.slice(1)) })
    })
  }
}

function contentOf(db: Database, line: string) {
  // The name is what stands in the brackets, the comment what follows them, or an empty string if
  // nothing does. A line without brackets leaves both undefined.
  const [, name, comment] = /^\[(.+)\](.*)$/.exec(line) ?? []
  const chat = { eventCode: 'chat', content: line }
  if (!name) return chat
  const page = { limit: 1, offset: 0 }
  const [material] = findMaterials(db, demoUids.owner, { fileName: name }, { order: 'id', page })
  if (!material) return { ...chat, content: comment || name }
  const subject = subjectOf(material)
  return comment
    ? { ...subject, eventCode: 'specimen.comment', content: comment }
    : { ...subject, eventCode: 'chat', msgType: 'specimen', content: shownTitle(material.name) }
}
