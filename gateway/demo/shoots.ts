/*
 * Holds the photos of the demo data as plain tables: the company's shoots, the single photos of a
 * designer's customers, and one flat list that joins them. A shoot keeps what its photos share,
 * such as place, scenes, tags and creator, while a photo adds its view and, where they apply, the
 * people on it and an upright format. Positions carry meaning: `films` points into the `photos` of
 * its own shoot, and the joined list puts the customer photos before the company's. Reordering an
 * array therefore changes which photo a number means, though the types still fit.
 */
import type { Photo } from './photos'

/** What was taken on one occasion. */
export interface Shoot {
  /**
   * Counts back from the present day, so the demo data does not age. The one text value names a
   * calendar month instead; its distance from today shifts through the year, from about 215 days
   * in early January to about 610 in late December. Code that sorts or subtracts has to treat it
   * separately.
   */
  daysAgo: number | 'May of last year'
  /**
   * Not a key: 栖木家居展厅 stands at 1, 96, 745 and 1080 days, so a shoot is told apart only together
   * with its time.
   */
  place: string
  /**
   * Holds for the shoot as a whole, not photo by photo: the shoot of 1080 days ago is just 室内,
   * although one of its views is `booth`.
   */
  scenes: string[]
  /**
   * Says what the occasion was for, where `scenes` says what is to be seen; the two lists share no
   * word in this data.
   */
  tags: string[]
  /** The mobile number of whoever took the photos; by default the owner did. */
  creator?: string
  /**
   * The order counts, because `films` holds positions in this array, starting at 0. In the shoot
   * of 5 days ago, `[4]` means the fifth photo, the last `workshop`. A photo put in before it
   * would turn `[4]` into a view of the woods.
   */
  photos: Photo[]
  /** Those photos that are the first frame of a film. */
  films?: number[]
}

/**
 * The numbers serve as the `creator` of the shoots below, so changing one here moves all shoots of
 * that role at once. They lie within 13800001001 to 13800001599, the range that
 * `renewWaitingNames` leaves alone.
 */
const [manager, designer, marketer] = ['13800001101', '13800001106', '13800001112']

/** The company's, the newest first. Photos are known by their place in it: add new ones at the end. */
export const companyShoots: Shoot[] = [
  {
    daysAgo: 1,
    place: '栖木家居展厅',
    scenes: ['室内', '家具'],
    tags: ['新品', '产品'],
    photos: [
      { view: 'display' },
      { view: 'living', people: ['林晓燕'] },
      { view: 'dining' },
      { view: 'reading', isUpright: true },
      { view: 'study' },
      { view: 'children' },
    ],
    films: [0],
  },
  {
    daysAgo: 5,
    place: '良渚工坊',
    scenes: ['工坊'],
    tags: ['工艺'],
    creator: marketer,
    photos: [
      { view: 'workshop', people: ['Group1'] },
      { view: 'woods' },
      { view: 'workshop', people: ['陈建国', 'Group1'] },
      { view: 'woods', isUpright: true },
      { view: 'workshop' },
    ],
    films: [4],
  },
  {
    daysAgo: 12,
    place: '滨江江南里',
    scenes: ['室内', '家具'],
    tags: ['案例', '客户家'],
    creator: designer,
    photos: [
      { view: 'living' },
      { view: 'kitchen' },
      { view: 'bedroom' },
      { view: 'wardrobe', isUpright: true },
      { view: 'balcony' },
      { view: 'children', people: ['许静怡'] },
    ],
  },
  {
    daysAgo: 33,
    place: '上海新国际博览中心',
    scenes: ['展台', '人群'],
    tags: ['展会', '活动'],
    creator: manager,
    photos: [
      { view: 'booth', people: ['吴俊杰', '林晓燕'] },
      { view: 'booth' },
      { view: 'display' },
      { view: 'booth', isUpright: true },
      { view: 'booth', people: ['陈建国', '吴俊杰', '苏梦洁'] },
      { view: 'dining' },
      { view: 'reading' },
    ],
    films: [1],
  },
  {
    daysAgo: 70,
    place: '西湖',
    scenes: ['风景'],
    tags: ['旅行'],
    creator: marketer,
    photos: [
      { view: 'evening' },
      { view: 'morning', people: ['苏梦洁', '许静怡'] },
      { view: 'mist' },
      { view: 'evening', isUpright: true },
    ],
  },
  {
    daysAgo: 96,
    place: '栖木家居展厅',
    scenes: ['室内', '人群'],
    tags: ['课程', '会议'],
    creator: manager,
    photos: [
      { view: 'office', people: ['林晓燕', '吴俊杰'] },
      { view: 'office' },
      { view: 'study', people: ['陈建国'] },
      { view: 'tearoom' },
      { view: 'office', people: ['许静怡', 'Group1', '苏梦洁'] },
    ],
  },
  {
    daysAgo: 150,
    place: '余杭良渚文化村',
    scenes: ['室内', '家具'],
    tags: ['案例', '客户家'],
    creator: designer,
    photos: [
      { view: 'dining' },
      { view: 'tearoom' },
      { view: 'study' },
      { view: 'living', isUpright: true },
      { view: 'bedroom' },
      { view: 'reading' },
    ],
  },
  {
    daysAgo: 'May of last year',
    place: '莫干山',
    scenes: ['风景', '室内'],
    tags: ['样板间'],
    creator: designer,
    photos: [
      { view: 'mist' },
      { view: 'morning' },
      { view: 'inn' },
      { view: 'tearoom' },
      { view: 'inn', isUpright: true },
      { view: 'noon', people: ['许静怡', '陈建国'] },
      { view: 'balcony' },
      { view: 'bedroom' },
      { view: 'reading' },
      { view: 'living' },
      { view: 'noon' },
      { view: 'evening' },
    ],
    films: [1],
  },
  {
    daysAgo: 430,
    place: '良渚工坊',
    scenes: ['工坊'],
    tags: ['工艺', '产品'],
    photos: [
      { view: 'workshop' },
      { view: 'woods' },
      { view: 'workshop', people: ['陈建国'] },
      { view: 'woods' },
      { view: 'display' },
    ],
  },
  {
    daysAgo: 480,
    place: '广州琶洲展馆',
    scenes: ['展台', '人群'],
    tags: ['展会'],
    creator: manager,
    photos: [
      { view: 'booth' },
      { view: 'booth', people: ['吴俊杰'] },
      { view: 'booth', people: ['陈建国', '林晓燕'] },
      { view: 'living' },
      { view: 'children' },
      { view: 'kitchen' },
    ],
    films: [0],
  },
  {
    daysAgo: 560,
    place: '滨江江南里',
    scenes: ['室内', '家具'],
    tags: ['案例'],
    creator: designer,
    photos: [
      { view: 'kitchen' },
      { view: 'wardrobe' },
      { view: 'balcony', isUpright: true },
      { view: 'bedroom' },
      { view: 'office' },
      { view: 'children' },
    ],
  },
  {
    daysAgo: 660,
    place: '千岛湖',
    scenes: ['风景'],
    tags: ['旅行', '活动'],
    creator: marketer,
    photos: [
      { view: 'noon', people: ['陈建国', '林晓燕', '吴俊杰'] },
      { view: 'morning' },
      { view: 'evening' },
      { view: 'noon', isUpright: true },
      { view: 'mist' },
      { view: 'evening', people: ['苏梦洁'] },
    ],
  },
  {
    daysAgo: 745,
    place: '栖木家居展厅',
    scenes: ['室内', '家具'],
    tags: ['新品', '广告'],
    photos: [
      { view: 'living' },
      { view: 'dining' },
      { view: 'bedroom' },
      { view: 'reading' },
      { view: 'study', isUpright: true },
      { view: 'wardrobe' },
      { view: 'display' },
    ],
  },
  {
    daysAgo: 838,
    place: '余杭良渚文化村',
    scenes: ['室内'],
    tags: ['案例', '客户家'],
    creator: designer,
    photos: [
      { view: 'tearoom' },
      { view: 'inn' },
      { view: 'balcony' },
      { view: 'children' },
      { view: 'kitchen' },
      { view: 'living' },
    ],
  },
  {
    daysAgo: 925,
    place: '良渚工坊',
    scenes: ['工坊', '人群'],
    tags: ['课程', '工艺'],
    creator: manager,
    photos: [
      { view: 'workshop', people: ['Group1', '吴俊杰'] },
      { view: 'woods' },
      { view: 'workshop' },
      { view: 'woods' },
    ],
  },
  {
    daysAgo: 1080,
    place: '栖木家居展厅',
    scenes: ['室内'],
    tags: ['活动'],
    photos: [
      { view: 'display', people: ['陈建国', '林晓燕'] },
      { view: 'living' },
      { view: 'office' },
      { view: 'dining', isUpright: true },
      { view: 'booth' },
      { view: 'reading' },
    ],
  },
]

/** What a designer sees on her way, one each day. */
export const customerPhotos: Photo[] = [
  { view: 'balcony' },
  { view: 'evening' },
  { view: 'kitchen' },
  { view: 'reading', isUpright: true },
  { view: 'morning' },
  { view: 'bedroom' },
  { view: 'tearoom' },
  { view: 'children' },
  { view: 'noon' },
  { view: 'living' },
  { view: 'wardrobe', isUpright: true },
  { view: 'mist' },
]

/**
 * The customer photos take places 0 to 11, then the shoots follow one after the other: the first
 * has 12 to 17, the second 18 to 22, so its film at 4 is found at 22. A thirteenth customer photo
 * would move each company photo up by one. The entries are the same objects as in the two lists,
 * not copies.
 */
export const allPhotos = [...customerPhotos, ...companyShoots.flatMap(({ photos }) => photos)]
