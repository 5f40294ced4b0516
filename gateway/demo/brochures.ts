/*
 * Holds the demo's brochures as plain data, together with the contact lines of those who own them.
 * A brochure names its owner by `space`, which is also the key into `contacts`, and its pictures
 * by room name, so the list itself contains no address. The order of the list carries meaning: an
 * entry added at the end counts as the newest. `isFullScreen` reads a brochure's view and supplies
 * the one meant when an entry gives none.
 */
import { MaterialConstants } from '@/constants/MaterialConstants'
import type { RoomName } from './addresses'
import type { Theme } from './designedPages'

/**
 * Brochures hold these constants themselves, not their numbers. Code that needs the number asks
 * the constant for it, and code that compares must do so with the same constant.
 */
const { Attribute, Scope } = MaterialConstants
/**
 * Each goes into `view`, of which a brochure has one. No entry writes VIEW_A4: it serves as the
 * default in `isFullScreen` and lends its type to the fields. VIEW_LIVE and the form 'live' go
 * together throughout the list, so a new live display needs both.
 */
const { VIEW_A4, VIEW_3D, VIEW_FULL_SCREEN, VIEW_FULL_SCREEN_ANIMATION, VIEW_ORIGIN, VIEW_LIVE } = Attribute
/**
 * These go into `flags`, where several may stand side by side. In this list the two EXTRACT flags
 * appear just on brochures with Scope.PROTECTED, and each of those has at least one of them.
 * `searchable` below joins the same arrays but has no method except `value()`, so code that goes
 * through `flags` can't rely on any other.
 */
const { EXTRACT_MAIL, EXTRACT_MOBILE, COPYABLE, AUTO_CREATE } = Attribute

/** Who has the material: one of the demo's groups, or a person himself. */
export type Space = 'company' | 'studio' | 'supplier' | 'fair' | 'owner' | 'customer'

/**
 * What an entry leaves out stays undefined, as nothing here fills in defaults. `pages` has neither
 * the cover nor the last page: an entry with two rooms there describes four pages. Albums and live
 * displays give rooms only, with heading and words as empty strings, so whoever draws them must
 * cope with empty text.
 */
export interface Brochure {
  /**
   * Has to be a key of `contacts`. The first four spaces are groups, 'owner' and 'customer' are
   * people with materials of their own.
   */
  space: Space
  /**
   * No two entries share a title, though the compiler wouldn't notice if they did.
   */
  title: string
  /** Below the title. */
  line: string
  /**
   * Several tags in one string, parted by a plain comma without a space: '作品集,小户型,民宿' makes three.
   * The Chinese comma that the texts use would join two tags into one, and no type catches that.
   */
  tag: string
  /**
   * Written like `tag`, with plain commas. The materials of the fair, the owner and the customer
   * have none, so it can't be counted on.
   */
  industry?: string
  /**
   * The compiler refuses a room that isn't drawn. The same room may come again in `pages`, as
   * 'kitchen' does in '老房改造日记'; the cover still is a page of its own.
   */
  cover: RoomName
  /**
   * The colours themselves, not the theme number that `artAddress` takes. Brochures share these
   * objects, so changing one in place would recolour others too.
   */
  theme: Theme
  /**
   * The type of one member stands for that of all views. Left out, it means VIEW_A4, as
   * `isFullScreen` has it.
   */
  view?: (typeof Attribute)['VIEW_A4']
  /** Structures as the designer writes them, the HTML of pages, an album of pictures, or a live display. */
  form?: 'structs' | 'html' | 'album' | 'live'
  /** Further flags. */
  flags?: (typeof Attribute)['VIEW_A4'][]
  /**
   * Entries that set it choose PRIVATE, PROTECTED or AUTHORIZE; PUBLIC is named here for its type
   * only. `readers` goes with AUTHORIZE, but AUTHORIZE also occurs without it, as in '参展物料清单'.
   */
  scope?: (typeof Scope)['PUBLIC']
  /** The department that it is for. */
  readers?: string
  /**
   * A bare name without folder or ending, of the kind that `tuneAddress` takes: from 'forest' it
   * makes '/oss/music/forest.wav'. Being any string, a misspelt name passes the compiler.
   */
  music?: string
  /**
   * Set to true or left out, never written as false, so test whether it is truthy instead of
   * comparing it with false.
   */
  hasVideo?: boolean
  /** Photo filter of its last picture. */
  filter?: string
  /** Room, heading and words of each page between the cover and the last one. */
  pages: [RoomName, string, string][]
}

/**
 * In all five palettes the paper is nearly white and the ink dark, so that text stays readable; a
 * new one should keep to this. They have no type of their own: a forgotten colour is reported
 * where a brochure uses the palette as its `theme`, not here.
 */
const sand = { paper: '#faf5ec', ink: '#4a3b30', accent: '#b5673f' }
const moss = { paper: '#f4f6f0', ink: '#33453c', accent: '#5f7d63' }
const lake = { paper: '#f3f6f9', ink: '#2f4154', accent: '#4f7394' }
const plum = { paper: '#faf4f2', ink: '#4b3336', accent: '#a65f5a' }
const honey = { paper: '#fdf8ec', ink: '#54422b', accent: '#c08a3a' }

/** No flag has a name for it: materials with it stand in the search before anything is typed. */
const searchable = { value: () => 2 ** 22 } as (typeof Attribute)['VIEW_A4']

/**
 * The Record makes the compiler ask for an entry as soon as `Space` gets a new member. Each has
 * two lines at present, though the type allows any number. What a line holds depends on the space:
 * the company's first is a telephone number, the fair's a slogan, so none can be picked by its
 * place as the number to call.
 */
export const contacts: Record<Space, { name: string; lines: string[] }> = {
  company: { name: '栖木家居', lines: ['0571-88001001', '杭州市余杭区良渚街道古墩路1888号'] },
  studio: { name: '栖木设计', lines: ['0571-88001066', '杭州市西湖区象山艺术公社12幢'] },
  supplier: { name: '海川木业', lines: ['0574-87001004', '宁波市镇海区临江木材市场A区18号'] },
  fair: { name: '长三角家居展友会', lines: ['一起看展，一起拼展', '联系人：何志远'] },
  owner: { name: '陈建国', lines: ['好木头，住得久', '微信：qimu_chen'] },
  customer: { name: '周雨桐', lines: ['自由室内设计师', '让小房子也有大阳台'] },
}

/** The oldest first. */
export const brochures: Brochure[] = [
  {
    space: 'customer',
    title: '周雨桐设计作品集',
    line: '2019—2025 住宅与民宿',
    tag: '作品集,小户型,民宿',
    cover: 'reading',
    theme: moss,
    view: VIEW_3D,
    pages: [
      [
        'balcony',
        '把阳台还给生活',
        '三平方米的阳台，拆掉储物柜，换成两把躺椅和一排绿植。业主说，这是全家最抢手的位置。',
      ],
      ['study', '书桌朝着窗', '书桌转了九十度，屏幕不再反光，抬头就是远山。改动很小，工作的人却轻松了许多。'],
    ],
  },
  {
    space: 'customer',
    title: '老房改造日记',
    line: '文三路 52 平方米',
    tag: '旧房改造,小户型',
    cover: 'kitchen',
    theme: honey,
    form: 'html',
    scope: Scope.PRIVATE,
    pages: [
      ['kitchen', '第 12 天 · 厨房', '旧橱柜全部拆除，水槽移到窗边。瓷砖选了哑光白，油污更好打理。'],
      ['living', '第 40 天 · 客厅', '沙发靠墙，电视柜取消，换成一整面书架。光线从早上九点一直留到下午。'],
    ],
  },
  {
    space: 'supplier',
    title: '北美黑胡桃板材目录',
    line: '宁波现货 · 一板一图',
    tag: '木材,黑胡桃,板材',
    industry: '建材,家居',
    cover: 'woods',
    theme: sand,
    view: VIEW_FULL_SCREEN,
    pages: [
      ['woods', '等级与含水率', '特级、一级、二级三个等级，含水率控制在 8% 到 10%，到厂即可开料。'],
      ['workshop', '开料与运输', '可按图开料，误差两毫米以内。长三角地区次日到货，整柜另有优惠。'],
    ],
  },
  {
    space: 'supplier',
    title: '白蜡木选购指南',
    line: '纹理、硬度与上色',
    tag: '木材,白蜡木',
    industry: '建材',
    cover: 'workshop',
    theme: honey,
    form: 'html',
    pages: [
      ['woods', '看纹理', '山纹适合桌面，直纹适合柜门。同一批次编号连续，拼板时颜色更接近。'],
      ['workshop', '试上色', '白蜡木吃色均匀，水性漆两遍即可。附赠三种常用色板，欢迎来电索取。'],
    ],
  },
  {
    space: 'supplier',
    title: '经销商供货协议说明',
    line: '仅供签约客户查看',
    tag: '合作,供货',
    cover: 'office',
    theme: lake,
    scope: Scope.PROTECTED,
    flags: [EXTRACT_MAIL],
    pages: [
      ['office', '账期与结算', '首批现款，三个月后可转为月结三十天。逾期部分按日计息。'],
      ['woods', '质量与退换', '到货七日内可对含水率和等级提出异议，双方复检后退换。'],
    ],
  },
  {
    space: 'fair',
    title: '春季家居展拼位计划',
    line: '上海 · 三月 · 四家一起',
    tag: '会展,家居',
    cover: 'booth',
    theme: lake,
    form: 'html',
    view: VIEW_FULL_SCREEN,
    pages: [
      ['booth', '位置与费用', '五十四平方米，三面开口，靠近二号入口。每家分摊一万八千元，含搭建。'],
      ['display', '怎么分区', '中间共用洽谈区，四角各做一个主题。灯光和地台统一，省下一笔搭建费。'],
    ],
  },
  {
    space: 'fair',
    title: '参展物料清单',
    line: '出发前逐项打钩',
    tag: '会展,清单',
    cover: 'display',
    theme: plum,
    scope: Scope.AUTHORIZE,
    pages: [
      ['booth', '展位上要有', '样品、价目牌、名片、充电线、胶带、卷尺、湿巾，还有两双舒服的鞋。'],
      ['office', '回来以后', '当晚整理名片，三天内回访。把看过样册的客户排在最前面。'],
    ],
  },
  {
    space: 'owner',
    title: '做木工的第二十年',
    line: '陈建国手记',
    tag: '手记,木工',
    cover: 'workshop',
    theme: sand,
    view: VIEW_3D,
    form: 'html',
    filter: 'slumber',
    pages: [
      ['workshop', '第一把椅子', '二零零五年冬天做的，榫头松了一次，重新胶合，到现在还在用。'],
      ['woods', '等木头', '板材买回来先放半年。等它不再变形，人也就不着急了。'],
    ],
  },
  {
    space: 'owner',
    title: '周末看店路线',
    line: '杭州四家值得学的店',
    tag: '门店,学习',
    cover: 'display',
    theme: honey,
    view: VIEW_FULL_SCREEN,
    scope: Scope.PRIVATE,
    pages: [
      ['display', '看陈列', '第一眼只放三件东西，其余都往后退。客人停下来的时间长了一倍。'],
      ['living', '看灯光', '桌面一盏，墙角一盏，顶灯几乎不开。木头的颜色就出来了。'],
    ],
  },
  {
    space: 'studio',
    title: '栖木设计作品选',
    line: '小户型与民宿空间',
    tag: '设计,作品集,民宿',
    industry: '室内设计',
    cover: 'inn',
    theme: moss,
    view: VIEW_FULL_SCREEN_ANIMATION,
    pages: [
      ['inn', '山里的六间房', '每间房只有一扇大窗。家具贴着墙，把窗前的地方空出来。'],
      ['tearoom', '一张三米长桌', '茶室没有隔断，长桌就是界线。早上喝茶，晚上开会。'],
    ],
  },
  {
    space: 'studio',
    title: '三十平方米也能住得宽',
    line: '小宅改造十条',
    tag: '小户型,收纳,设计',
    industry: '室内设计,家居',
    cover: 'study',
    theme: lake,
    form: 'html',
    pages: [
      ['study', '让家具兼职', '床下是抽屉，餐桌也是书桌。每件家具至少做两份工作。'],
      ['wardrobe', '柜子到顶', '顶上放换季的被子，中间放每天要用的。少一道缝，就少一层灰。'],
    ],
  },
  {
    space: 'studio',
    title: '设计合同与付款节点',
    line: '内部使用',
    tag: '合同',
    cover: 'office',
    theme: plum,
    scope: Scope.PRIVATE,
    pages: [
      ['office', '四个节点', '签约三成，平面确认三成，施工图三成，交付一成。'],
      ['reading', '改图次数', '平面两次，效果图两次。超出部分按张计费，提前告诉客户。'],
    ],
  },
  {
    space: 'company',
    title: '内部价格与折扣表',
    line: '仅管理层',
    tag: '价格',
    cover: 'office',
    theme: plum,
    scope: Scope.PRIVATE,
    pages: [
      ['display', '折扣权限', '导购九五折，店长九折，大客户八五折需总经理确认。'],
      ['office', '特价审批', '先填单，再报价。口头承诺的价格不进系统。'],
    ],
  },
  {
    space: 'company',
    title: '门店陈列标准',
    line: '销售部执行',
    tag: '门店,陈列',
    cover: 'display',
    theme: honey,
    form: 'html',
    scope: Scope.AUTHORIZE,
    readers: '销售部',
    pages: [
      ['living', '客厅区', '沙发离墙二十厘米，茶几上不超过三件物品，抱枕每周一更换。'],
      ['dining', '餐厅区', '餐椅拉出一掌宽，吊灯离桌面七十五厘米，花瓶里只放当季的枝条。'],
    ],
  },
  {
    space: 'company',
    title: '经销商合作手册',
    line: '招商 2026',
    tag: '招商,合作',
    industry: '家居',
    cover: 'booth',
    theme: lake,
    view: VIEW_FULL_SCREEN,
    form: 'html',
    scope: Scope.PROTECTED,
    flags: [EXTRACT_MAIL, EXTRACT_MOBILE],
    pages: [
      ['booth', '我们提供', '首批样品五折，店面设计免费，两名导购到厂培训一周。'],
      ['office', '我们希望', '一百二十平方米以上的店面，认同实木，愿意把服务做细。'],
    ],
  },
  {
    space: 'company',
    title: '上海家具展资料汇编',
    line: '由公开资料整理',
    tag: '会展,行业',
    industry: '会展,家居',
    cover: 'booth',
    theme: lake,
    view: VIEW_ORIGIN,
    form: 'album',
    flags: [AUTO_CREATE],
    pages: [
      ['display', '', ''],
      ['living', '', ''],
      ['dining', '', ''],
    ],
  },
  {
    space: 'company',
    title: '办公空间实木方案',
    line: '安静的地方，才想得清楚',
    tag: '办公,方案',
    industry: '家居,室内设计',
    cover: 'office',
    theme: lake,
    pages: [
      ['office', '会议桌', '橡木桌面，走线藏在桌腿里。六人位、八人位、十人位三种尺寸。'],
      ['reading', '休息角', '一把单椅，一盏落地灯。开完会的人，可以在这里坐十分钟。'],
    ],
  },
  {
    space: 'company',
    title: '厨房焕新方案',
    line: '不动墙，只换柜',
    tag: '厨房,定制',
    industry: '家居,室内设计',
    cover: 'kitchen',
    theme: moss,
    view: VIEW_FULL_SCREEN,
    pages: [
      ['kitchen', '三天换完', '第一天拆旧，第二天安装，第三天打胶和保洁。当晚就能做饭。'],
      ['dining', '顺手换张桌子', '橱柜和餐桌用同一批橡木，颜色自然接得上。'],
    ],
  },
  {
    space: 'company',
    title: '衣帽间样板五套',
    line: '从两平方米开始',
    tag: '衣柜,定制,收纳',
    industry: '家居',
    cover: 'wardrobe',
    theme: plum,
    form: 'html',
    view: VIEW_3D,
    filter: 'valencia',
    pages: [
      ['wardrobe', '两平方米', '一字形，六扇平开门。长衣、短衣、叠放各占三分之一。'],
      ['bedroom', '和卧室连起来', '取消门，换一道拱形门洞。早上开灯，不会吵醒另一个人。'],
    ],
  },
  {
    space: 'company',
    title: '儿童房成长家具',
    line: '从三岁用到十三岁',
    tag: '首页推荐,儿童房,环保',
    industry: '家居,室内设计',
    cover: 'children',
    theme: honey,
    form: 'html',
    flags: [COPYABLE],
    filter: 'valencia',
    pages: [
      ['children', '圆角与水性漆', '所有边角半径不小于八毫米。表面只用水性漆，出厂前通风十五天。'],
      ['study', '会长高的书桌', '桌腿有五档高度，一个人就能调。旧书桌也可以回厂改装。'],
      ['bedroom', '以后的床', '护栏拆下来，就是一张普通的单人床。螺丝孔配有木塞。'],
    ],
  },
  {
    space: 'company',
    title: '茶空间定制',
    line: '一桌、一窗、几张凳',
    tag: '茶室,定制',
    industry: '家居,室内设计',
    cover: 'tearoom',
    theme: moss,
    view: VIEW_3D,
    filter: 'perpetua',
    pages: [
      ['tearoom', '茶桌', '整板黑胡桃，长两米四到三米二。桌面留一道水槽，不留缝。'],
      ['display', '茶柜', '格子按茶饼和茶罐的尺寸来做，背板开孔，木头和茶都要透气。'],
    ],
  },
  {
    space: 'company',
    title: '工坊的一天',
    line: '原图影集',
    tag: '工艺,实木',
    industry: '家居',
    cover: 'workshop',
    theme: sand,
    view: VIEW_ORIGIN,
    form: 'html',
    filter: 'xpro2',
    pages: [
      ['woods', '上午开料', '老师傅先看纹理，再决定哪一块做桌面，哪一块做桌腿。'],
      ['display', '下午打磨', '从一百二十目到四百目，打磨五遍，直到手上感觉不到接缝。'],
    ],
  },
  {
    space: 'company',
    title: '木材的样子',
    line: '七种木材，七种脾气',
    tag: '木材,实木,工艺',
    industry: '家居,建材',
    cover: 'woods',
    theme: sand,
    view: VIEW_ORIGIN,
    filter: 'clarendon',
    pages: [
      ['living', '深浅之间', '从浅到深：白蜡木、橡木、樱桃木、黑胡桃。越深的木头，越需要光。'],
      ['workshop', '摸一摸', '图片看不出温度。欢迎到店，每种木材都有一块可以带走的小样。'],
    ],
  },
  {
    space: 'company',
    title: '安静的卧室',
    line: '床、床头柜和一盏灯',
    tag: '卧室,实木',
    industry: '家居,室内设计',
    cover: 'bedroom',
    theme: lake,
    view: VIEW_FULL_SCREEN_ANIMATION,
    filter: 'slumber',
    pages: [
      ['bedroom', '不响的床', '床架用穿带榫，没有一颗钉子。翻身的时候，只听得见被子的声音。'],
      ['wardrobe', '收得下四季', '床下两个大抽屉，放得下冬天的被子和夏天的席子。'],
    ],
  },
  {
    space: 'company',
    title: '小户型收纳指南',
    line: '六十平方米以内',
    tag: '小户型,收纳,定制',
    industry: '家居,室内设计',
    cover: 'study',
    theme: moss,
    view: VIEW_FULL_SCREEN,
    form: 'html',
    filter: 'clarendon',
    pages: [
      ['study', '先丢，再装', '量尺之前，请先整理一遍。真正要放的东西，通常只有原来的七成。'],
      ['wardrobe', '按习惯分区', '进门放包，转身放外套，坐下换鞋。柜子跟着人走，而不是反过来。'],
      ['kitchen', '台面留白', '调料进抽屉，电器进高柜。台面空出一米，做饭的心情就不一样。'],
    ],
  },
  {
    space: 'company',
    title: '定制流程与报价申请',
    line: '留下电话，设计师联系您',
    tag: '定制,服务',
    industry: '家居,室内设计',
    cover: 'reading',
    theme: sand,
    scope: Scope.PROTECTED,
    flags: [EXTRACT_MOBILE],
    pages: [
      ['office', '量尺与设计', '预约后三天内上门量尺，七天出第一版方案。量尺免费，不满意不收费。'],
      ['workshop', '生产与安装', '确认图纸后四十五天出厂。安装当天清理现场，三天后回访。'],
    ],
  },
  {
    space: 'company',
    title: '莫干山民宿软装实录',
    line: '十二间客房，四十天',
    tag: '民宿,案例',
    industry: '家居,室内设计,民宿',
    cover: 'inn',
    theme: moss,
    view: VIEW_FULL_SCREEN_ANIMATION,
    form: 'html',
    hasVideo: true,
    filter: 'mayfair',
    pages: [
      ['inn', '把床对着山', '客人醒来第一眼看到的，应该是窗外。我们把床转了方向，电视取消。'],
      ['balcony', '阳台上的两把椅子', '防水藤面，橡木骨架。下雨忘了收，也不要紧。'],
    ],
  },
  {
    space: 'company',
    title: '黑胡桃餐厅系列',
    line: '一家人，一张桌',
    tag: '首页推荐,餐桌,黑胡桃,实木',
    industry: '家居,室内设计',
    cover: 'dining',
    theme: sand,
    view: VIEW_3D,
    form: 'html',
    filter: 'rise',
    pages: [
      ['dining', '餐桌', '桌面由三块整板拼成，厚二十八毫米。一米四、一米六、一米八三种长度。'],
      ['tearoom', '长凳', '可以坐三个孩子，也可以推到桌下。凳面微微凹下去，坐久了不累。'],
      ['display', '餐边柜', '格栅门透气，抽屉分格。放得下一家人的碗筷，也放得下年货。'],
    ],
  },
  {
    space: 'company',
    title: '栖木家居品牌故事',
    line: '好木头，住得久',
    tag: '首页推荐,品牌,实木',
    industry: '家居,室内设计',
    cover: 'living',
    theme: sand,
    music: 'forest',
    flags: [searchable, COPYABLE],
    filter: 'mayfair',
    pages: [
      [
        'workshop',
        '从一间小工坊开始',
        '二零零六年，三个人、两台旧机器。第一张订单是一张书桌，客人至今还在用。',
      ],
      ['woods', '只用看得见来历的木头', '每块板材都有编号，能查到产地和批次。碎料做成小样，送给来店的客人。'],
      ['living', '做完，只是一半', '家具要用几十年。五年内免费上门调整，十年后可以回厂翻新。'],
    ],
  },
  {
    space: 'company',
    title: '2026春季新品手册',
    line: '六件新家具，给明亮的季节',
    tag: '首页推荐,新品,实木,客厅',
    industry: '家居,室内设计',
    cover: 'balcony',
    theme: honey,
    view: VIEW_FULL_SCREEN,
    music: 'morning',
    flags: [searchable],
    filter: 'rise',
    pages: [
      ['balcony', '晴 · 躺椅', '靠背有三档，樱桃木扶手越摸越亮。坐垫可以拆下来机洗。'],
      ['reading', '读 · 单椅', '座高四十二厘米，读完一章，脚不会麻。六种布料可选。'],
      ['display', '藏 · 边柜', '格栅后面是抽屉，抽屉后面还有一个暗格，留给舍不得丢的东西。'],
    ],
  },
  {
    space: 'customer',
    title: '给吴女士的阳台方案',
    line: '第二版',
    tag: '阳台,方案',
    cover: 'balcony',
    theme: honey,
    view: VIEW_FULL_SCREEN,
    pages: [
      ['balcony', '留一条路', '洗衣机移到左侧，晾衣杆升到顶。中间留出八十厘米，推门就能走到窗边。'],
      ['reading', '一个人的角落', '一把单椅，一张小几。下午四点，太阳刚好照到膝盖。'],
    ],
  },
  {
    space: 'company',
    title: '春季新品直播',
    line: '每周三晚八点',
    tag: '直播,新品',
    industry: '家居',
    cover: 'balcony',
    theme: honey,
    form: 'live',
    view: VIEW_LIVE,
    pages: [
      ['dining', '', ''],
      ['display', '', ''],
    ],
  },
  {
    space: 'company',
    title: '工厂开放日直播',
    line: '看一张桌子怎样做成',
    tag: '直播,工艺',
    cover: 'workshop',
    theme: sand,
    form: 'live',
    view: VIEW_LIVE,
    pages: [
      ['woods', '', ''],
      ['dining', '', ''],
    ],
  },
  {
    space: 'owner',
    title: '陈建国的直播间',
    line: '聊聊木头',
    tag: '直播',
    cover: 'woods',
    theme: sand,
    form: 'live',
    view: VIEW_LIVE,
    pages: [
      ['workshop', '', ''],
      ['reading', '', ''],
    ],
  },
]

/**
 * The default steps in only where `view` is undefined: '白蜡木选购指南' has none, counts as VIEW_A4 and
 * gives false. '安静的卧室' has VIEW_FULL_SCREEN_ANIMATION and gives true, while 3D, original and live
 * views give false. The comparison is by identity, so an object made up like `searchable` would
 * not match even with an equal value. `flags` isn't looked at: a full-screen constant put there
 * has no effect here.
 */
export const isFullScreen = ({ view = VIEW_A4 }: Brochure) =>
  view === VIEW_FULL_SCREEN || view === VIEW_FULL_SCREEN_ANIMATION
