/*
 * Writes the demo files and turns them into materials: films, PDF documents, workbooks and
 * designed brochures. Shelf does the storing for the other functions and decides which group and
 * person own a material in each space. Films come first, because brochures embed the id of one of
 * them; the ids of the brochures are then collected by title, so that addReaders can link people
 * to them. Everything refers to people and groups that must exist before addMaterials runs.
 */
import { randomBytes } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Database } from 'better-sqlite3'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { countPages } from '@/design/countPages.mjs'
import type { FileStore } from '../files/FileStore'
import { departmentsOf, type Group, rootGroupsOf } from '../store/groups'
import { noteActionTags } from '../store/actionTags'
import { addMaterialRelation, favourite, viewed } from '../store/materialRelations'
import { createMaterial, type NewMaterial, nameReaders, saveMaterial } from '../store/materials'
import { membersOf } from '../store/members'
import { recordUpload } from '../store/uploads'
import { type Brochure, brochures, contacts, isFullScreen, type Space } from './brochures'
import { type DocumentPage, makeWorkbook, printDocument } from './documents'
import { type RoomName, roomAddress, tuneAddress } from './addresses'
import { firstPageOf } from '../addresses'
import { digestOf, keepFile } from './keepFile'
import {
  cardPage,
  coverPage,
  lastPage,
  picturePage,
  storyPage,
  videoPage,
  writeAlbum,
  writeLive,
  writePages,
  writeStructs,
} from './designedPages'
import { demoUids, mainCompany } from './people'

const { Attribute, Scope, Status } = MaterialConstants
const { VIEW_FULL_SCREEN_ANIMATION, VIEW_ORIGIN } = Attribute
const { COMPANY, SOCIAL } = UserGroupConstants.Type
const day = 24 * 60 * 60 * 1000

/**
 * What a caller may add to a material. The omitted fields are worked out by Shelf from the space
 * and the stored file.
 */
type Information = Omit<NewMaterial, 'ownerGid' | 'managerUid' | 'creator' | 'name' | 'etag' | 'key' | 'size'>

/** Puts the files of the demo data into their places and makes materials of them. */
class Shelf {
  /**
   * Partial, because a group may not be found and because "customer" and "owner" have no entry:
   * their materials belong to a person.
   */
  private readonly groups: Partial<Record<Space, Group>>

  constructor(
    readonly db: Database,
    private readonly files: FileStore,
  ) {
    const company = mainCompany(db)
    // The main company is taken out first, or it could be mistaken for the studio, which the demo
    // owner owns as well.
    const others = rootGroupsOf(db, demoUids.owner).filter(({ id }) => id !== company.id)
    const companies = others.filter(({ type }) => type === COMPANY.value())
    // Ownership tells the two companies apart: the studio is the first one of the demo owner, the
    // supplier the first one of somebody else.
    this.groups = {
      company,
      studio: companies.find(({ ownerId }) => ownerId === demoUids.owner),
      supplier: companies.find(({ ownerId }) => ownerId !== demoUids.owner),
      fair: others.find(({ type }) => type === SOCIAL.value()),
    }
  }

  /** In a data folder that people have worked with, a group may be gone: then the person has its materials. */
  ownerOf(space: Space) {
    const group = this.groups[space]
    const uid = space === 'customer' ? demoUids.customer : demoUids.owner
    // Without a group the gid is 0. With one, its owner manages the material, so what lies in the
    // supplier's space belongs to the supplier's owner and not to the demo owner.
    return { ownerGid: group?.id ?? 0, managerUid: group?.ownerId ?? uid }
  }

  /** Answers the id. */
  add(space: Space, name: string, content: string | Buffer, information: Information): number {
    const owner = this.ownerOf(space)
    const { managerUid: creator, ownerGid: groupId } = owner
    const { pageTotal } = information
    const file = keepFile(this.db, this.files, { uid: creator, groupId, name, content, pageTotal })
    // The order of the spreads decides: information comes last, so its dates replace those of
    // older, and a creator passed along with it replaces the manager.
    return createMaterial(this.db, { ...owner, ...file, creator, name, ...older, ...information })
  }

  /** The same film each time, but every video has an id that nobody can guess. */
  addVideo(space: Space, name: string, cover: RoomName, information: Information) {
    const owner = this.ownerOf(space)
    // This id also serves as etag. A digest of the content would be the same for each video, as
    // they share one film, and their keys would collide.
    const videoId = randomBytes(16).toString('hex')
    const film = media('workshop.mp4')
    const key = `video/${videoId}.mp4`
    this.files.write(key, film)
    this.files.write(`video/${videoId}-stream.mp4`, media('workshop-stream.mp4'))
    // The playlist names its files after "workshop". Replacing that word makes
    // "workshop-stream.mp4" point to the copy written above under the new id.
    const playlist = media('workshop.m3u8').toString().replaceAll('workshop', videoId)
    this.files.write(`video/${videoId}.m3u8`, playlist)

    const file = { name, etag: videoId, key, size: film.length }
    // The upload keeps its cover as a storage key, without "/oss/", while the material below keeps
    // a full address and another format of the same room.
    recordUpload(this.db, {
      ...file,
      uid: owner.managerUid,
      groupId: owner.ownerGid,
      cover: roomAddress(cover, 'tall').replace('/oss/', ''),
      duration: 11.4,
      width: 540,
      height: 960,
    })
    const id = createMaterial(this.db, {
      ...owner,
      ...file,
      creator: owner.managerUid,
      cover: roomAddress(cover, 'cover'),
      ...older,
      ...information,
    })
    return { id, videoId }
  }
}

/** Lists show designs, which are newer, before films and documents. */
const longAgo = Date.now() - 200 * day
/**
 * Taken once, when the module is loaded. Spread before the given information, so a material with
 * dates of its own keeps them.
 */
const older = { cdate: longAgo, edate: longAgo }

const media = (name: string) => readFileSync(join(import.meta.dirname, 'media', name))

/**
 * Runs in a fixed order: the brochures need the videoId of the first film, and addReaders needs
 * the finished map of ids.
 */
export function addMaterials(db: Database, _password: string, files: FileStore) {
  const shelf = new Shelf(db, files)
  const { videoId } = addFilms(shelf)
  addDocuments(shelf)
  const company = mainCompany(db)
  const staff = membersOf(db, company.id)
  const ids = new Map<string, number>()

  brochures.forEach((brochure, index) => {
    const { space, title, line, tag, industry = '', cover, view, flags = [], scope = Scope.PUBLIC } = brochure
    const content = writeBrochure(brochure, videoId)
    // Brochures lie five days apart and the last one is the newest: of ten, index 0 is 50 days old
    // and index 9 is 5. They stay newer than the films as long as there are fewer than 40.
    const date = Date.now() - (brochures.length - index) * 5 * day
    // The attribute is a sum, so a flag listed twice would count twice. Brochures of the company
    // take turns among its staff as creators, which needs at least one member; in other spaces the
    // false is spread as nothing and the manager remains the creator.
    const id = shelf.add(space, `${title}.ol`, content, {
      cover: roomAddress(cover, 'cover'),
      description: line,
      tag,
      tagIndustry: industry,
      attribute: [view, ...flags].reduce((word, flag) => word + (flag?.value() ?? 0), 0),
      scope: scope.value(),
      pageTotal: countPages(content),
      cdate: date,
      edate: date,
      ...(space === 'company' && { creator: staff[index % staff.length].uid }),
    })
    ids.set(title, id)
    if (brochure.readers) {
      // Readers are given as the name of a department. If none has that name, the brochure stays
      // as it was added.
      const department = departmentsOf(db, company.id).find(({ groupName }) => groupName === brochure.readers)
      if (department) nameReaders(db, id, { departmentIds: [department.id] })
    }
  })
  addReaders(db, shelf, ids)
}

/**
 * Picks the writer by form. Albums and live pictures need just the rooms; the other two forms are
 * first laid out page by page.
 */
function writeBrochure(brochure: Brochure, videoId: string): string {
  const {
    space,
    title,
    line,
    cover,
    theme,
    view,
    form = 'structs',
    music,
    hasVideo,
    filter,
    pages,
  } = brochure
  // The cover room goes first, followed by the room of each page; headings and words are not used
  // here.
  if (form === 'album') return writeAlbum([cover, ...pages.map(([room]) => room)])
  if (form === 'live') return writeLive([cover, ...pages.map(([room]) => room)], videoId)

  const layout = {
    theme,
    height: isFullScreen(brochure) ? 747 : 594,
    isZooming: view === VIEW_FULL_SCREEN_ANIMATION,
  }
  const { name, lines } = contacts[space]
  const isWhole = view === VIEW_ORIGIN
  // One cover, the given pages, the film if wanted, and a closing page with the contact of the
  // space. With VIEW_ORIGIN the pages other than the film are whole pictures; otherwise story and
  // card take turns, beginning with a story at index 0. The filter goes to the last of the given
  // pages, not to the closing one.
  const designed = [
    (isWhole ? picturePage : coverPage)(layout, cover, title, line),
    ...pages.map(([room, heading, words], index) => {
      const design = isWhole ? picturePage : index % 2 ? cardPage : storyPage
      return design(layout, room, heading, words, index === pages.length - 1 ? filter : undefined)
    }),
    ...(hasVideo ? [videoPage(layout, videoId, '看看它是怎样做成的')] : []),
    isWhole ? picturePage(layout, cover, name, lines.join('<br>')) : lastPage(layout, cover, name, lines),
  ]
  // Music reaches the structs form alone; without a tune, undefined is passed on.
  return form === 'html' ? writePages(designed) : writeStructs(designed, music && tuneAddress(music))
}

/** Answers the film that designed materials show, too. */
function addFilms(shelf: Shelf) {
  // Kept for its videoId, which the brochures embed. The other films are stored for their own
  // sake.
  const film = shelf.addVideo('company', '一张餐桌的诞生.mp4', 'dining', {
    description: '从开料到进门，十一秒看完四十五天',
    tag: '首页推荐,工艺,餐桌',
    tagIndustry: '家居,室内设计',
  })
  shelf.addVideo('studio', '小宅改造前后.mp4', 'study', {
    description: '三十平方米，一个周末',
    tag: '小户型,案例',
    tagIndustry: '室内设计',
  })
  shelf.addVideo('owner', '工坊随手拍.mp4', 'workshop', { tag: '木工', scope: Scope.PRIVATE.value() })

  // Its status is given explicitly, and its id is needed for the relation below.
  const converting = shelf.addVideo('company', '春季新品发布会.mp4', 'display', {
    status: Status.DEFAULT.value(),
  })
  // Lists leave it out until it is ready; the owner finds it among what he opened last.
  addMaterialRelation(shelf.db, demoUids.owner, converting.id, viewed)
  return film
}

/**
 * The entries are also borrowed by position in printedDocuments, so their order matters: tables[2]
 * has to stay the sideboard.
 */
const tables: DocumentPage[] = [
  {
    room: 'dining',
    title: '黑胡桃餐桌',
    words: '桌面由三块整板拼成，厚二十八毫米，边缘做成圆角。桌腿内收，八个人也坐得下。',
    facts: [
      ['尺寸', '160 × 80 × 75 cm'],
      ['木材', '北美黑胡桃，FAS 级'],
      ['表面', '水性木蜡油，三遍'],
      ['交货', '四十五天'],
    ],
  },
  {
    room: 'tearoom',
    title: '整板茶桌',
    words: '每张桌面只取一块板，保留自然边。桌面开一道水槽，茶水顺着流到桌下的陶罐。',
    facts: [
      ['尺寸', '240 × 75 × 72 cm'],
      ['木材', '黑胡桃整板'],
      ['重量', '约 78 kg'],
      ['交货', '六十天'],
    ],
  },
  {
    room: 'display',
    title: '格栅餐边柜',
    words: '三扇格栅门、两个抽屉。背板可以拆下，方便走线。放得下一家人的碗筷。',
    facts: [
      ['尺寸', '150 × 42 × 85 cm'],
      ['木材', '樱桃木'],
      ['五金', '阻尼滑轨'],
      ['交货', '三十天'],
    ],
  },
]

const inn: DocumentPage[] = [
  {
    room: 'inn',
    title: '山景客房',
    words: '床朝向落地窗，床头板做到一米一高，靠着看山正好。窗帘分两层，白天只用纱帘。',
    facts: [
      ['客房', '十二间'],
      ['工期', '四十天'],
    ],
  },
  {
    room: 'balcony',
    title: '阳台与露台',
    words: '每间客房配两把躺椅、一张小几。户外家具全部用防腐处理的樱桃木。',
    facts: [
      ['躺椅', '二十四把'],
      ['保修', '五年'],
    ],
  },
  {
    room: 'tearoom',
    title: '公共茶室',
    words: '三米长桌放在窗前，住客早上喝茶，晚上看书。桌下留了十二个插座。',
    facts: [
      ['长桌', '300 × 90 cm'],
      ['座位', '十二个'],
    ],
  },
  {
    room: 'reading',
    title: '阅读角',
    words: '书架与楼梯等高，中间空出一格放灯。单椅选了暗黄色布料，耐脏，也暖和。',
    facts: [
      ['书架', '五层'],
      ['图书', '约四百册'],
    ],
  },
]

interface PrintedDocument {
  space: Space
  name: string
  pages: DocumentPage[]
  isSlides?: boolean
  information: Information
}

/**
 * Spread into entries of printedDocuments. Inside addMaterials the same name means the text of a
 * brochure, not this object.
 */
const industry = { tagIndustry: '家居,室内设计' }

/**
 * Some entries borrow a page and replace its room or title. Words and facts remain those of the
 * borrowed page, so a change to inn[1] shows both in the inn report and in the customer's list.
 */
export const printedDocuments: PrintedDocument[] = [
  {
    space: 'company',
    name: '餐桌系列产品单页',
    pages: tables,
    information: { ...industry, tag: '餐桌,实木,产品单页', description: '尺寸、木材和交货时间' },
  },
  {
    space: 'company',
    name: '民宿项目案例汇报',
    pages: inn,
    isSlides: true,
    information: { ...industry, tag: '民宿,案例', description: '莫干山，十二间客房' },
  },
  {
    space: 'supplier',
    name: '樱桃木检测报告',
    pages: [{ ...tables[2], room: 'woods', title: '樱桃木检测' }],
    information: { tag: '木材,检测' },
  },
  {
    space: 'fair',
    name: '展馆布置示意',
    pages: [{ ...inn[0], room: 'booth', title: '三面开口的展位' }],
    isSlides: true,
    information: { tag: '会展' },
  },
  {
    space: 'customer',
    name: '阳台家具清单',
    pages: [{ ...inn[1], title: '阳台家具' }],
    information: { tag: '阳台', scope: Scope.PRIVATE.value() },
  },
]

/**
 * Stores the printed documents under their names with ".pdf" and then two workbooks.
 */
function addDocuments(shelf: Shelf) {
  for (const { space, name, pages, isSlides, information } of printedDocuments) {
    const content = printDocument(name, pages, isSlides)
    // The cover address is derived from the same digest that keepFile uses as etag, so it follows
    // the content. These fields come after the spread and win over the same ones in information.
    shelf.add(space, `${name}.pdf`, content, {
      ...information,
      cover: firstPageOf(digestOf(content)),
      pageTotal: pages.length,
      status: Status.CONVERTED.value(),
    })
  }

  // Workbooks show the icon of their format as cover. Prices are numbers and not strings, so the
  // cells can hold them as such.
  shelf.add(
    'company',
    '2026春季价目表.xlsx',
    makeWorkbook('价目表', [
      ['名称', '规格', '木材', '零售价（元）'],
      ['餐桌', '160 × 80 cm', '黑胡桃', 8600],
      ['餐桌', '180 × 90 cm', '黑胡桃', 9800],
      ['长凳', '140 × 38 cm', '黑胡桃', 2600],
      ['格栅餐边柜', '150 × 42 cm', '樱桃木', 6900],
      ['双人床', '180 × 200 cm', '橡木', 7800],
      ['单椅', '坐高 42 cm', '樱桃木', 2980],
    ]),
    {
      tag: '价格,新品',
      description: '含税价，五月底前有效',
      cover: '/oss/app/format_icon/xlsx.png',
    },
  )
  shelf.add(
    'supplier',
    '现货库存表.xlsx',
    makeWorkbook('库存', [
      ['木材', '等级', '厚度', '数量（立方米）'],
      ['黑胡桃', 'FAS', '26 mm', 42],
      ['白蜡木', 'FAS', '26 mm', 65],
      ['樱桃木', '1COM', '26 mm', 18],
    ]),
    { tag: '木材,库存', cover: '/oss/app/format_icon/xlsx.png' },
  )
}

/** What the two people who can be signed in as keep and have read. */
function addReaders(db: Database, shelf: Shelf, ids: Map<string, number>) {
  // Made here and not among the brochures, so that its title is missing from ids and its id can
  // stand in for it below.
  const goneId = shelf.add('supplier', '秋季尾货清单.ol', writeAlbum(['woods']), {
    cover: roomAddress('woods', 'cover'),
    tag: '木材',
  })
  const tagsOf = (title: string) =>
    brochures.find((brochure) => brochure.title === title)?.tag.split(',') ?? []
  // Links a person to materials by title and notes the tags of each as an action of that person.
  const keep = (uid: number, relType: number, titles: string[]) =>
    titles.forEach((title, index) => {
      // A title that ids does not know falls back to goneId, so titles must match the brochures
      // exactly. The first title is dated one day back, the fourth four days, which keeps the
      // order of the list from newest to oldest.
      addMaterialRelation(db, uid, ids.get(title) ?? goneId, relType, Date.now() - (index + 1) * day)
      noteActionTags(db, uid, tagsOf(title))
    })
  const { owner, customer } = demoUids
  keep(customer, favourite, ['黑胡桃餐厅系列', '秋季尾货清单', '莫干山民宿软装实录', '栖木家居品牌故事'])
  keep(customer, viewed, ['黑胡桃餐厅系列', '莫干山民宿软装实录', '安静的卧室', '北美黑胡桃板材目录'])
  keep(owner, favourite, ['北美黑胡桃板材目录', '秋季尾货清单', '周雨桐设计作品集', '春季家居展拼位计划'])
  keep(owner, viewed, ['北美黑胡桃板材目录', '周雨桐设计作品集', '白蜡木选购指南'])

  // Marked as deleted after the relations were made, so both people have a favourite whose
  // material is gone.
  saveMaterial(db, goneId, { status: Status.DEL.value() })
  // These were changed after both had opened them.
  for (const title of ['黑胡桃餐厅系列', '北美黑胡桃板材目录']) saveMaterial(db, ids.get(title)!, {})
}
