/*
 * Fills the template library with its first sets, then adds the account that runs the platform.
 * Each set is stored before its pages, because `addTemplate` answers the id that ties them to it.
 * The pages come from the same four designs, which differ between sets only in their rooms,
 * colours and height. At the end the platform gets its account, a group and its search words.
 */
import type { Database } from 'better-sqlite3'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { createGroup } from '../store/groups'
import { addSearchWord } from '../store/searchWords'
import { addTemplate } from '../store/templates'
import { type RoomName, roomAddress } from './addresses'
import { cardPage, coverPage, lastPage, pageHtml, storyPage, type Theme } from './designedPages'

/** The account that runs the platform. */
export const platform = 1000

interface TemplateSet {
  name: string
  tag: string
  /**
   * The first room is used three times: for the picture of the set, for its front page and for its
   * last page.
   */
  rooms: [cover: RoomName, story: RoomName, card: RoomName]
  theme: Theme
  isDefault?: boolean
}

/**
 * The position makes the code, `set-1` to `set-5`. The themes carry on from 6, so another set here
 * needs `firstCode` in themes/index.ts raised as well.
 */
const sets: TemplateSet[] = [
  {
    name: '暖木',
    tag: '推荐,A4',
    rooms: ['living', 'dining', 'reading'],
    theme: { paper: '#faf5ec', ink: '#4a3b30', accent: '#b5673f' },
    isDefault: true,
  },
  {
    name: '青山',
    tag: '推荐,A4',
    rooms: ['tearoom', 'study', 'inn'],
    theme: { paper: '#f4f6f0', ink: '#33453c', accent: '#5f7d63' },
  },
  {
    name: '晴空',
    tag: '推荐,全屏',
    rooms: ['balcony', 'bedroom', 'living'],
    theme: { paper: '#f3f6f9', ink: '#2f4154', accent: '#4f7394' },
  },
  {
    name: '展会',
    tag: 'A4',
    rooms: ['booth', 'office', 'display'],
    theme: { paper: '#f3f6f9', ink: '#26374d', accent: '#3d6fa8' },
  },
  {
    name: '蜜糖',
    tag: '全屏',
    rooms: ['children', 'kitchen', 'wardrobe'],
    theme: { paper: '#fdf8ec', ink: '#54422b', accent: '#c08a3a' },
  },
]

export function addTemplates(db: Database) {
  sets.forEach(({ name, tag, rooms: [cover, story, card], theme, isDefault }, index) => {
    // The tag decides the format: '推荐,全屏' gives 747, '推荐,A4' gives 594.
    const height = tag.includes('全屏') ? 747 : 594
    const layout = { theme, height }
    const setId = addTemplate(db, {
      setId: null,
      attribute: isDefault ? 257 : 1,
      code: `set-${index + 1}`,
      name,
      cover: roomAddress(cover, height === 747 ? 'tall' : 'a4'),
      tag,
      content: JSON.stringify({ size: { width: 420, height } }),
    })
    const pages = [
      { tag: '封面', page: coverPage(layout, cover, '样册标题', '一句话介绍') },
      { tag: '图文', page: storyPage(layout, story, '小标题', '点这里，写下您想介绍的内容。') },
      { tag: '图文', page: cardPage(layout, card, '小标题', '点这里，写下您想介绍的内容。') },
      { tag: '封底', page: lastPage(layout, cover, '公司名称', ['联系电话', '公司地址']) },
    ]
    pages.forEach(({ tag, page }, number) => {
      addTemplate(db, {
        setId,
        attribute: 2,
        code: `page-${index + 1}-${number + 1}`,
        name: `${name} ${number + 1}`,
        cover: '',
        tag,
        content: pageHtml(page),
      })
    })
  })
  addPlatform(db)
}

function addPlatform(db: Database) {
  // The uid is given rather than drawn, since the group and the search words below name `platform`
  // as well.
  db.prepare(`INSERT INTO accounts (uid, name, profile, cdate) VALUES (?, '样册平台', '{}', ?)`).run(
    platform,
    Date.now(),
  )
  createGroup(db, {
    type: UserGroupConstants.Type.INDIVIDUAL.value(),
    ownerId: platform,
    groupName: '样册平台',
  })
  for (const word of ['餐桌', '民宿', '收纳', '儿童房', '春季新品']) addSearchWord(db, platform, word, false)
  for (const word of ['实木', '小户型', '黑胡桃', '案例', '会展', '木材'])
    addSearchWord(db, platform, word, true)
}
