/*
 * Builds the ready-made page sets of the library as plain data, all of it when the module is first
 * loaded. The layout functions turn Chinese copy and rows of text into drafts of pages, and each
 * theme joins such drafts with a palette, its tags and a style word. Colours and tags are
 * constants declared ahead of the list, because the list reads them while it is being built. The
 * layout calls are given words but no colours, so the look of a set is chosen by its palette field
 * and its content by its pages.
 */
import type { Palette } from '../pictures/art'
import {
  cardCover,
  chapter,
  contact,
  contents,
  type Draft,
  figures,
  gallery,
  panelCover,
  points,
  posterCover,
  schedule,
  story,
  table,
} from './layouts'

/** A set of pages that belong together, for one purpose. */
export interface LibraryTheme {
  /**
   * No two themes in the list share a name. The cover has a title of its own, which need not
   * agree: 诚聘英才 opens with 加入我们, and 单品详情 opens with 整板茶桌. Changing one leaves the other as it
   * was, so look at both.
   */
  name: string
  /** Under which tabs it is found, apart from its size. */
  tags: string[]
  /** How it looks, for the filters of the page library. */
  style: string
  /**
   * Left out rather than set to false by the themes that do not want it, so it is undefined there.
   * Test whether it is truthy; a comparison with false would miss every one of those themes.
   */
  isFull?: boolean
  /**
   * One set of colours for all pages of the theme. The object is shared, not copied, wherever two
   * themes name the same constant, so code that changed a colour in place would change it for the
   * other theme too. Make a new object to vary one theme.
   */
  palette: Palette
  /** The cover first. */
  pages: Draft[]
}

/**
 * The paper of nine of the twelve palettes. Wine, sand and sun have a warm off-white of their own
 * instead, so another value here would not reach the themes that use those three.
 */
const white = '#ffffff'
/**
 * Blue with an amber second colour, shared by 公司简介 and 展会邀请函. The palettes carry no type here and
 * are checked only where a theme takes them as its palette: a required colour that is missing is
 * reported there, but a surplus key is not, since the object is no longer a fresh literal.
 */
const navy = { paper: white, ink: '#1d2c4a', accent: '#2f5fb3', soft: '#dfe9f7', second: '#f2b544' }
/**
 * Blue-green set off by orange. 招商合作手册 and 读书会 both use it, a business set and a course set, so a
 * new shade has to suit either purpose.
 */
const teal = { paper: white, ink: '#17393d', accent: '#1b7f7a', soft: '#d8eeea', second: '#f28f5c' }
/**
 * Ink and accent are both greyish blues, which leaves the orange second colour as the only vivid
 * one. Toning it down would make 项目方案书 and 安全操作指南 nearly colourless.
 */
const graphite = { paper: white, ink: '#2b2f36', accent: '#46505f', soft: '#e5e8ed', second: '#ff7a45' }
/**
 * Violet-blue with a yellow second colour, for 年度报告 and 公开课海报. Their styles differ, 科技 and 炫酷: a
 * palette is not tied to a style word.
 */
const indigo = { paper: white, ink: '#28245c', accent: '#4f46b5', soft: '#e4e2f7', second: '#f5c04a' }
/**
 * Dark red on cream paper, with gold as the second colour. Used by 开业庆典 and 客户答谢会, both events
 * that open with a card cover.
 */
const wine = { paper: '#fffaf5', ink: '#4a1424', accent: '#a52a45', soft: '#f7dfe2', second: '#e8b45a' }
/**
 * Green with amber. Three themes depend on it, 诚聘英才, 单品详情 and 家居搭配手册, so an edit here shows in a
 * business set and in two product sets.
 */
const forest = { paper: white, ink: '#1f3a2c', accent: '#3a7553', soft: '#dcecdf', second: '#e9b44c' }
/**
 * The accent is a warm red-orange, so the second colour turns cool, a blue-green, where most
 * palettes have amber or orange there. Used by 新品上市 and 限时优惠.
 */
const coral = { paper: white, ink: '#4a2a24', accent: '#cf4f36', soft: '#fbe3da', second: '#3f8f8b' }
/**
 * Brown on warm paper with a muted green as the second colour. 产品目录 and 空间案例集 share it, both of
 * them product sets about furniture and rooms.
 */
const sand = { paper: '#fdfaf4', ink: '#4a3b30', accent: '#a06238', soft: '#f1e5d3', second: '#5f7d63' }
/**
 * A lighter blue than navy, with an amber second colour. It serves three themes under three
 * different tags: 价目表, 课程介绍 and 客户案例.
 */
const sky = { paper: white, ink: '#1f3b57', accent: '#2479a9', soft: '#dbeef8', second: '#ffb84d' }
/**
 * Here the accent itself is the amber, so the second colour is blue to stand apart from it. Only
 * 新人培训手册 uses this palette, which makes it free to change without touching another theme.
 */
const sun = { paper: '#fffdf6', ink: '#4b3a12', accent: '#b06d08', soft: '#fdefcb', second: '#3d7ea6' }
/**
 * Pink with amber, used by 活动回顾 alone. If that theme takes other colours, nothing else in the list
 * refers to this constant.
 */
const rose = { paper: white, ink: '#4d2440', accent: '#b04178', soft: '#f9e0ec', second: '#f0a94b' }
/**
 * Night names the deep blue of ink and accent, not a dark page: the paper is white as in most
 * other palettes. Shared by 品牌故事 and 年会邀请函.
 */
const night = { paper: white, ink: '#141b33', accent: '#27366b', soft: '#dfe4f5', second: '#e9b85c' }

/**
 * The same word also occurs as a style, written out as a literal: 展会邀请函 has the style 商务 but the
 * tag 活动. Tag and style are separate fields, so renaming the tab here leaves the style alone.
 */
const business = '商务'
/**
 * Each theme carries exactly one of the four subject tags, this one on six of them. The constants
 * spare the list from misspellings, which a plain string array would accept without complaint.
 */
const product = '产品'
/**
 * Covers more than lessons for sale: the staff handbook, the reading club and the safety guide are
 * found under it as well.
 */
const course = '课程'
/**
 * Invitations, offers and the look back afterwards share this tag, whether they are meant for
 * customers or, like 年会邀请函, for the staff.
 */
const event = '活动'
/**
 * An extra tag, given beside a subject tag and never alone; six of the 24 themes have it, and it
 * stands first in their arrays. It is not the word by which the demo views pick out recommended
 * materials: those look for 首页推荐, which this shorter word does not contain.
 */
const recommended = '推荐'

/**
 * Every entry opens with one of the three covers and ends with a contact page, four to six pages
 * in all. Entries are grouped by subject except 客户案例, a business set at the very end, so go by the
 * tags and not by position. Some figures depend on each other: the budget of 项目方案书 adds up, 12,000
 * + 36,000 + 58,000 = 106,000, and the prices in 限时优惠 are those of 产品目录 less a fifth, 4,580 × 0.8
 * = 3,664 for the sofa. Change such numbers together.
 */
export const libraryThemes: LibraryTheme[] = [
  {
    name: '公司简介',
    tags: [recommended, business],
    style: '简约',
    palette: navy,
    pages: [
      posterCover('city', 'COMPANY PROFILE', '公司简介', '用三分钟认识我们'),
      contents('关于我们', '核心业务', '服务流程', '联系方式'),
      story(
        'team',
        '关于我们',
        '成立于 2008 年，专注做好一件事。我们把客户的时间看得和自己的一样重要，每个项目都有专人跟到底。',
      ),
      figures(
        '用数字说话',
        [
          ['16 年', '行业经验'],
          ['320+', '服务客户'],
          ['48 小时', '方案响应'],
          ['98%', '客户续约'],
        ],
        '数据截至上一年度末。点按数字，换成您自己的成绩。',
      ),
      points(
        '服务流程',
        'HOW WE WORK',
        ['了解需求', '一次面谈或电话，弄清目标、预算和时间。'],
        ['给出方案', '两个工作日内提交书面方案与报价。'],
        ['落地交付', '每周同步进度，完成后一起验收。'],
      ),
      contact('期待与您合作', '有任何问题，欢迎随时联系我们。'),
    ],
  },
  {
    name: '招商合作手册',
    tags: [business],
    style: '商务',
    palette: teal,
    pages: [
      panelCover('growth', 'PARTNERSHIP', '招商合作手册', '一起把生意做大'),
      figures(
        '市场机会',
        [
          ['2.4 亿', '目标用户'],
          ['18%', '年增长率'],
          ['62%', '平均毛利'],
          ['9 个月', '回本周期'],
        ],
        '数字来自已开业门店的平均值，不同城市会有差别。',
      ),
      points(
        '我们提供什么',
        'SUPPORT',
        ['选址与装修', '免费评估商圈，提供整套施工图。'],
        ['培训与带店', '开业前七天集训，开业后驻店一周。'],
        ['供货与物流', '总仓直发，七十二小时内到店。'],
      ),
      table(
        '合作条件',
        'TERMS',
        '以上费用按标准店型计算，签约时以合同为准。',
        ['合作期限', '3 年'],
        ['店铺面积', '60 ㎡ 起'],
        ['首批进货', '8 万元'],
        ['品牌保证金', '2 万元'],
      ),
      contact('欢迎来总部看看', '每周三是开放日，可以参观门店、工厂和仓库。'),
    ],
  },
  {
    name: '项目方案书',
    tags: [business],
    style: '简约',
    palette: graphite,
    pages: [
      panelCover('desk', 'PROPOSAL', '项目方案书', '为您量身准备'),
      contents('项目背景', '解决思路', '时间计划', '费用预算'),
      chapter('01', '解决思路', '先解决最影响客户体验的三件事，再谈锦上添花。'),
      schedule(
        '时间计划',
        'TIMELINE',
        ['第 1 周', '调研与访谈', '走访现场，整理问题清单。'],
        ['第 2 周', '初步方案', '两套方向，当面讨论取舍。'],
        ['第 4 周', '深化设计', '确定细节、物料和分工。'],
        ['第 8 周', '交付验收', '现场检查，提交全部文件。'],
      ),
      table(
        '费用预算',
        'BUDGET',
        '报价三十日内有效，不含差旅。',
        ['调研', '12,000 元'],
        ['设计', '36,000 元'],
        ['实施', '58,000 元'],
        ['合计', '106,000 元'],
      ),
      contact('下一步', '确认方案后，我们在三个工作日内启动项目。'),
    ],
  },
  {
    name: '年度报告',
    tags: [business],
    style: '科技',
    palette: indigo,
    pages: [
      posterCover('growth', 'ANNUAL REPORT', '年度报告', '这一年，我们做了什么'),
      figures(
        '年度成绩',
        [
          ['+36%', '营业收入'],
          ['128', '新增客户'],
          ['4.9 分', '客户评分'],
          ['21', '新增城市'],
        ],
        '感谢每一位客户和同事，是你们让数字有了意义。',
      ),
      schedule(
        '大事记',
        'MILESTONES',
        ['3 月', '新总部启用', '三百位同事搬进了同一栋楼。'],
        ['6 月', '新品发布', '两款产品，首月售出一万件。'],
        ['9 月', '区域扩展', '在五座城市设立服务中心。'],
        ['12 月', '年度奖项', '获评行业十佳服务商。'],
      ),
      chapter('2027', '下一年', '把服务做得更快，把产品做得更简单。'),
      contact('感谢一路同行', '完整数据可向投资者关系部索取。'),
    ],
  },
  {
    name: '品牌故事',
    tags: [recommended, business],
    style: '时尚',
    isFull: true,
    palette: night,
    pages: [
      posterCover('city', 'OUR STORY', '从一间小店<br>到一座城', '我们的品牌故事'),
      story(
        'products',
        '第一件作品',
        '2008 年冬天，我们在不到二十平方米的店里做出了第一件产品。它不完美，却有人专程从外地来买。',
      ),
      story('team', '一群认真的人', '今天，团队有了一百二十人。招人的标准没有变：手巧，耐心，对客户说真话。'),
      figures(
        '一路走来',
        [
          ['2008', '创立'],
          ['120 人', '团队'],
          ['35 座', '城市'],
          ['20 万', '家庭用户'],
        ],
        '每一个数字背后，都是一次认真的交付。',
      ),
      contact('来店里坐坐', '带上您的想法，茶我们来泡。'),
    ],
  },
  {
    name: '诚聘英才',
    tags: [business],
    style: '清新',
    isFull: true,
    palette: forest,
    pages: [
      posterCover('team', 'JOIN US', '加入我们', '和有趣的人，做有用的事'),
      table(
        '热招岗位',
        'OPENINGS',
        '简历请发到招聘邮箱，三个工作日内回复。',
        ['销售顾问', '8–15K'],
        ['室内设计师', '10–18K'],
        ['电商运营', '9–14K'],
        ['安装工程师', '8–12K'],
      ),
      points(
        '我们能给您的',
        'BENEFITS',
        ['双休与年假', '准时下班，入职即有十天年假。'],
        ['看得见的成长', '每月一次培训，半年一次调薪。'],
        ['安心的保障', '五险一金、体检和节日礼物。'],
      ),
      contact('投递简历', '请在邮件标题写明姓名和岗位。'),
    ],
  },
  {
    name: '新品上市',
    tags: [recommended, product],
    style: '时尚',
    isFull: true,
    palette: coral,
    pages: [
      posterCover('products', 'NEW ARRIVAL', '新品上市', '这一季，换个新样子'),
      story('living', '为客厅而生', '坐深多了六厘米，靠背有三档。布套拆下来就能洗，孩子和猫都可以放心上去。'),
      points(
        '三个新变化',
        'WHAT IS NEW',
        ['更轻', '换用榉木框架，一个人就能搬动。'],
        ['更耐用', '面料通过五万次摩擦测试。'],
        ['更好打理', '可拆可洗，污渍一擦就掉。'],
      ),
      table(
        '上市价格',
        'PRICE',
        '首月下单立减 300 元，全国包邮到家。',
        ['单人位', '1,980 元'],
        ['双人位', '3,280 元'],
        ['三人位', '4,580 元'],
        ['脚凳', '580 元'],
      ),
      contact('到店体验', '现场试坐，还能带走一份布样。'),
    ],
  },
  {
    name: '产品目录',
    tags: [product],
    style: '简约',
    palette: sand,
    pages: [
      panelCover('living', 'CATALOGUE', '产品目录', '实木家具 · 四大系列'),
      contents('客厅系列', '餐厅系列', '卧室系列', '书房系列'),
      gallery(
        '客厅与餐厅',
        'LIVING & DINING',
        ['living', '云朵沙发', '4,580 元'],
        ['dining', '圆角餐桌', '3,980 元'],
        ['display', '格栅边柜', '5,200 元'],
        ['tearoom', '整板茶桌', '12,800 元'],
      ),
      gallery(
        '卧室与书房',
        'BEDROOM & STUDY',
        ['bedroom', '静音床架', '4,200 元'],
        ['wardrobe', '四门衣柜', '7,600 元'],
        ['study', '靠窗书桌', '2,680 元'],
        ['reading', '落地书架', '3,150 元'],
      ),
      contact('索取样板', '提供木样、布样和尺寸图，免费寄送。'),
    ],
  },
  {
    name: '单品详情',
    tags: [product],
    style: '简约',
    isFull: true,
    palette: forest,
    pages: [
      panelCover('tearoom', 'PRODUCT', '整板茶桌', '一块板，一张桌'),
      story('woods', '选材', '每张桌面只取一块整板，保留自然边。板材在仓库平放两年，含水率稳定后才开料。'),
      table(
        '规格参数',
        'DETAILS',
        '天然木材的纹理各不相同，以实物为准。',
        ['尺寸', '240 × 75 × 72 cm'],
        ['木材', '北美黑胡桃'],
        ['表面', '水性木蜡油'],
        ['重量', '约 78 kg'],
        ['交货', '60 天'],
      ),
      points(
        '售后保障',
        'SERVICE',
        ['送货上门', '两位师傅送到房间，装好再走。'],
        ['五年保修', '开裂、变形免费修理。'],
        ['每年保养', '第一年上门打蜡一次。'],
      ),
      contact('预约看板', '告诉我们桌子的尺寸，为您挑三块板。'),
    ],
  },
  {
    name: '价目表',
    tags: [product],
    style: '简约',
    palette: sky,
    pages: [
      panelCover('products', 'PRICE LIST', '价目表', '2026 年春季 · 含税'),
      table(
        '标准产品',
        'STANDARD',
        '满 10 件享九折，运费按实际距离计算。',
        ['基础款', '299 元'],
        ['升级款', '459 元'],
        ['旗舰款', '699 元'],
        ['家庭套装', '1,299 元'],
        ['企业套装', '4,999 元'],
      ),
      table(
        '服务项目',
        'SERVICES',
        '上门服务请提前两天预约。',
        ['上门测量', '免费'],
        ['送货安装', '120 元'],
        ['旧品回收', '60 元'],
        ['延长保修', '199 元 / 年'],
      ),
      contact('需要报价单？', '把数量告诉我们，半小时内发给您。'),
    ],
  },
  {
    name: '家居搭配手册',
    tags: [recommended, product],
    style: '清新',
    palette: forest,
    pages: [
      posterCover('living', 'HOME STYLING', '家居搭配手册', '三种颜色，搭出一个家'),
      story(
        'living',
        '客厅：先定大面积',
        '墙面和沙发占去七成的视线。选一深一浅两种颜色，剩下的交给靠垫、台灯和绿植。',
      ),
      story('bedroom', '卧室：少即是多', '床品用同色系，深浅差一级就够。床头灯换成暖光，睡前不刺眼。'),
      gallery(
        '搭配清单',
        'SHOPPING LIST',
        ['dining', '木色 + 墨绿', '安静耐看'],
        ['children', '奶白 + 珊瑚', '明亮活泼'],
        ['study', '灰蓝 + 橡木', '专注清爽'],
        ['inn', '米色 + 茶色', '放松温暖'],
      ),
      contact('免费搭配咨询', '发来户型图和照片，设计师给您三套建议。'),
    ],
  },
  {
    name: '空间案例集',
    tags: [product],
    style: '时尚',
    isFull: true,
    palette: sand,
    pages: [
      posterCover('inn', 'PROJECTS', '空间案例集', '看看别人的家'),
      story('balcony', '阳台改造 · 6 ㎡', '拆掉储物柜，铺上防腐木，放两把躺椅。从此，全家最抢手的位置有了。'),
      story('study', '书房 · 9 ㎡', '书桌转向窗户，书架做到顶。白天不用开灯，晚上一盏台灯刚刚好。'),
      gallery(
        '更多案例',
        'MORE',
        ['kitchen', '开放厨房', '杭州 · 12 ㎡'],
        ['wardrobe', '衣帽间', '上海 · 8 ㎡'],
        ['children', '儿童房', '宁波 · 10 ㎡'],
        ['office', '共享办公', '苏州 · 160 ㎡'],
      ),
      contact('下一个就是您家', '免费上门量房，一周内出平面图。'),
    ],
  },
  {
    name: '课程介绍',
    tags: [recommended, course],
    style: '清新',
    palette: sky,
    pages: [
      posterCover('lesson', 'COURSE', '课程介绍', '八节课，从入门到会用'),
      points(
        '您将学会',
        'YOU WILL LEARN',
        ['看懂需求', '用五个问题，问出客户真正想要的。'],
        ['讲清方案', '一页纸说明白，不靠堆材料。'],
        ['促成合作', '处理三种常见的犹豫。'],
      ),
      schedule(
        '课程安排',
        'SYLLABUS',
        ['第 1 周', '认识客户', '倾听与提问的方法。'],
        ['第 2 周', '介绍产品', '从功能讲到好处。'],
        ['第 3 周', '报价与谈判', '守住底线，也给台阶。'],
        ['第 4 周', '实战演练', '分组模拟，老师逐一点评。'],
      ),
      table(
        '报名信息',
        'ENROLMENT',
        '开课前三天可全额退款。',
        ['时间', '每周六 9:30'],
        ['地点', '线下 + 直播'],
        ['人数', '30 人小班'],
        ['学费', '1,280 元'],
      ),
      contact('现在报名', '前二十名赠送配套练习册。'),
    ],
  },
  {
    name: '新人培训手册',
    tags: [course],
    style: '卡通',
    palette: sun,
    pages: [
      panelCover('books', 'TRAINING', '新人培训手册', '入职第一个月，跟着它走'),
      contents('公司与团队', '产品知识', '接待客户', '常用工具'),
      schedule(
        '第一周安排',
        'WEEK ONE',
        ['周一', '办理入职', '领取工牌、电脑和账号。'],
        ['周二', '认识产品', '参观展厅，完成小测验。'],
        ['周三', '跟访客户', '旁听一次真实的面谈。'],
        ['周五', '小结分享', '说说这一周最大的收获。'],
      ),
      points(
        '接待客户三步',
        'WELCOME',
        ['微笑问候', '十秒之内起身，先倒一杯水。'],
        ['耐心倾听', '少说多问，记下关键的话。'],
        ['约定下次', '离开前确定时间和要准备的东西。'],
      ),
      contact('遇到问题找谁', '您的导师和人事同事随时都在。'),
    ],
  },
  {
    name: '公开课海报',
    tags: [course],
    style: '炫酷',
    isFull: true,
    palette: indigo,
    pages: [
      panelCover('lesson', 'OPEN CLASS', '免费公开课', '周四晚八点 · 线上直播'),
      points(
        '今晚讲什么',
        'TOPICS',
        ['为什么客户不回复', '从三条真实的消息说起。'],
        ['一张图讲清产品', '现场改一份听众的资料。'],
        ['答疑', '留二十分钟，有问必答。'],
      ),
      story('desk', '主讲老师', '从业十五年，带过两百人的销售团队。讲课不念稿，只讲自己做过的事。'),
      contact('扫码进入直播间', '把二维码放在这里，听众一扫就到。'),
    ],
  },
  {
    name: '读书会',
    tags: [course],
    style: '清新',
    isFull: true,
    palette: teal,
    pages: [
      posterCover('books', 'BOOK CLUB', '一起读书', '每月一本，周日下午见'),
      schedule(
        '春季书单',
        'READING LIST',
        ['3 月', '关于倾听', '学会听懂没说出口的话。'],
        ['4 月', '关于设计', '日常物品为什么好用。'],
        ['5 月', '关于时间', '把一天过得从容一些。'],
      ),
      story('reading', '在哪里读', '二楼阅读角，有茶、有灯、有安静。不用读完也可以来，听别人讲也是一种读。'),
      contact('报名参加', '每期十五人，留下名字就算报名。'),
    ],
  },
  {
    name: '安全操作指南',
    tags: [course],
    style: '简约',
    palette: graphite,
    pages: [
      panelCover('workshop', 'SAFETY', '安全操作指南', '上机之前，请先读完'),
      points(
        '上岗前检查',
        'BEFORE YOU START',
        ['穿戴防护', '护目镜、耳塞、防尘口罩，一样不少。'],
        ['检查设备', '护罩在位，急停按钮能用。'],
        ['清理台面', '移走工具和碎料，地面保持干燥。'],
      ),
      points(
        '出现意外时',
        'IN AN EMERGENCY',
        ['先停机', '按下急停按钮，切断电源。'],
        ['再救人', '止血、包扎，呼叫急救人员。'],
        ['后报告', '十分钟内告诉主管，保护现场。'],
      ),
      contact('安全负责人', '把姓名和电话写在这里，贴在每台设备旁。'),
    ],
  },
  {
    name: '开业庆典',
    tags: [recommended, event],
    style: '节日喜庆',
    isFull: true,
    palette: wine,
    pages: [
      cardCover('party', 'GRAND OPENING', '盛大开业', '诚邀您来见证这一天'),
      schedule(
        '当天安排',
        'PROGRAMME',
        ['9:30', '签到迎宾', '领取伴手礼和抽奖券。'],
        ['10:18', '剪彩仪式', '一起倒数，拉响礼炮。'],
        ['11:00', '参观新店', '设计师现场讲解。'],
        ['12:00', '答谢午宴', '席间抽取三轮大奖。'],
      ),
      points(
        '开业礼遇',
        'OFFERS',
        ['进店有礼', '前一百位到店，送帆布袋一个。'],
        ['全场八八折', '仅限开业三天。'],
        ['满额再减', '满 5,000 元减 500 元。'],
      ),
      contact('恭候光临', '提前告诉我们人数，为您留好座位。'),
    ],
  },
  {
    name: '展会邀请函',
    tags: [event],
    style: '商务',
    isFull: true,
    palette: navy,
    pages: [
      posterCover('booth', 'INVITATION', '展会邀请函', '我们在展位等您'),
      table(
        '展会信息',
        'WHEN & WHERE',
        '凭此邀请函可免费入场，请提前登记。',
        ['时间', '3 月 18–21 日'],
        ['场馆', '国际会展中心'],
        ['展位', '2 号馆 B36'],
        ['交通', '地铁 2 号线'],
      ),
      gallery(
        '现场看点',
        'HIGHLIGHTS',
        ['display', '首发新品', '每天 10:00'],
        ['tearoom', '茶歇洽谈', '全天开放'],
        ['office', '方案咨询', '设计师驻场'],
        ['products', '现场下单', '享展会价'],
      ),
      contact('预约见面', '告诉我们您到访的时间，专人接待。'),
    ],
  },
  {
    name: '年会邀请函',
    tags: [event],
    style: '节日喜庆',
    isFull: true,
    palette: night,
    pages: [
      cardCover('stage', 'ANNUAL GALA', '年会邀请函', '这一晚，为自己鼓掌'),
      schedule(
        '晚会流程',
        'PROGRAMME',
        ['17:30', '红毯签到', '合影留念，领取座位卡。'],
        ['18:30', '年度颁奖', '致敬最努力的你。'],
        ['19:30', '晚宴演出', '八个节目，全部自编自演。'],
        ['21:00', '幸运抽奖', '特等奖留到最后。'],
      ),
      table(
        '出席须知',
        'GOOD TO KNOW',
        '如不能出席，请于三天前告知行政部。',
        ['日期', '1 月 16 日'],
        ['地点', '云栖酒店三楼'],
        ['着装', '正装 / 红色点缀'],
        ['班车', '16:40 公司门口'],
      ),
      contact('不见不散', '有忌口或需要接送，请告诉我们。'),
    ],
  },
  {
    name: '限时优惠',
    tags: [event],
    style: '炫酷',
    isFull: true,
    palette: coral,
    pages: [
      panelCover('party', 'LIMITED OFFER', '限时优惠', '仅此七天，错过等一年'),
      table(
        '优惠清单',
        'DEALS',
        '数量有限，售完恢复原价。',
        ['全场', '8 折起'],
        ['满 1,000 元', '减 100 元'],
        ['满 3,000 元', '减 400 元'],
        ['老客户', '再送礼品'],
      ),
      gallery(
        '人气推荐',
        'BEST SELLERS',
        ['living', '云朵沙发', '3,664 元'],
        ['dining', '圆角餐桌', '3,184 元'],
        ['bedroom', '静音床架', '3,360 元'],
        ['study', '靠窗书桌', '2,144 元'],
      ),
      contact('马上抢购', '回复“优惠”，销售顾问为您锁定价格。'),
    ],
  },
  {
    name: '客户答谢会',
    tags: [event],
    style: '商务',
    palette: wine,
    pages: [
      cardCover('stage', 'THANK YOU', '客户答谢会', '感谢这些年，一直有您'),
      story('team', '致老朋友', '从第一张订单到今天，您的每一次建议都让我们做得更好。今晚不谈生意，只叙旧。'),
      schedule(
        '当晚安排',
        'PROGRAMME',
        ['18:00', '签到入席', '备有茶点和小礼物。'],
        ['18:30', '答谢致辞', '说三件您帮我们改进的事。'],
        ['19:00', '晚宴', '本地时令菜，照顾各种口味。'],
      ),
      contact('期待与您相聚', '请回复出席人数，方便安排座位。'),
    ],
  },
  {
    name: '活动回顾',
    tags: [event],
    style: '时尚',
    palette: rose,
    pages: [
      panelCover('stage', 'LOOKING BACK', '活动回顾', '精彩瞬间，一一留下'),
      figures(
        '这一天',
        [
          ['260 位', '到场来宾'],
          ['12 场', '分享与体验'],
          ['48 单', '现场签约'],
          ['4.8 分', '满意度'],
        ],
        '谢谢每一位来宾、讲者和志愿者。',
      ),
      gallery(
        '现场照片',
        'MOMENTS',
        ['booth', '主展区', '上午 10 点'],
        ['lesson', '分享会', '座无虚席'],
        ['tearoom', '茶歇', '老友重逢'],
        ['party', '抽奖', '惊喜不断'],
      ),
      contact('下一次见', '关注我们，第一时间收到邀请。'),
    ],
  },
  {
    name: '客户案例',
    tags: [business],
    style: '科技',
    palette: sky,
    pages: [
      panelCover('team', 'CASE STUDY', '客户案例', '看他们怎样解决同样的问题'),
      story('office', '背景', '一家三百人的公司，办公室用了十年。员工抱怨吵、挤、找不到会议室。'),
      points(
        '我们做了什么',
        'WHAT WE DID',
        ['重新分区', '安静区、讨论区、电话间各归其位。'],
        ['更换家具', '一百二十张升降桌，分三个周末装完。'],
        ['跟踪效果', '三个月后回访，逐项改进。'],
      ),
      figures(
        '结果',
        [
          ['+24%', '座位利用率'],
          ['−60%', '噪音投诉'],
          ['9 天', '施工时间'],
          ['0 天', '停工'],
        ],
        '“搬回来那天，大家都在拍照。”——行政总监',
      ),
      contact('想知道您能省多少？', '免费评估，一周内给出书面建议。'),
    ],
  },
]
