import { A4, materialA4, materialFull } from '@/design/sizes'

const env = import.meta.env

function materialA4StyleComputed(widthAdjust = 0, heightAdjust = 0): string {
  return `width:${materialA4.width + widthAdjust}px;height:${materialA4.height + heightAdjust}px;`
}

export function createSystem({ isDebug }: { isDebug: boolean }) {
  return {
    isCompany: env.VITE_IS_COMPANY !== 'false',
    isDebug,
    isProduction: !isDebug,
    /** How the person's switches stand until he touches them; the others are off. */
    settings: {
      group: env.VITE_SETTING_GROUP === 'true',
      service: env.VITE_SETTING_SERVICE === 'true',
      data_anlysis: env.VITE_SETTING_DATA_ANALYSIS === 'true',
    },
    sessIdName: 'sessionId',
    /** The designer's entry, to which it appends a route name. */
    rootPath: isDebug ? `${location.origin}${location.pathname}#/` : 'index.html#/',
    tracePid: isDebug ? env.VITE_TRACE_PID_DEBUG : env.VITE_TRACE_PID,
    recommendTagList: ['产品', '活动', '娱乐', '旅行', '会议', '展会', '课程', '宣讲', '广告'],
    /** Offered while somebody types an e-mail address. */
    emailSuffixes: (env.VITE_EMAIL_SUFFIXES ?? '').split(',').filter(Boolean),
    /** Offered to be put on a page. */
    defaultAddress: env.VITE_DEFAULT_ADDRESS,
    /** The account with which an app store tries the app. */
    reviewMobile: env.VITE_REVIEW_MOBILE,
    /** The group whose contact data stand behind "联系我们". */
    supportGroup: env.VITE_SUPPORT_GROUP,
    /** Of a new colleague for whom none is typed. */
    staffPassword: env.VITE_STAFF_PASSWORD || '',
    /** Who runs the service. */
    operatorName: env.VITE_OPERATOR_NAME,
    color: { primary: '#7CB0FA' },
    /** Appended to an address of the object store, which answers the picture worked over. */
    ossImgStyle: {
      videoCover: '?x-oss-process=image/quality,q_80/resize,m_lfit,w_750',
      smallPic: '?x-oss-process=image/resize,m_fill,w_300,h_300/format,jpg',
      bannerPic: '?x-oss-process=image/resize,m_lfit,h_700/format,jpg',
      /** Of what is offered for a design, and of what is put on its pages. */
      tilePic: '?x-oss-process=image/resize,m_fill,w_100,h_100/format,jpg',
      pagePic: '?x-oss-process=image/resize,m_fill,w_750/format,jpg',
    },
    /** The sheet in millimetres. The sizes of material pages are pixels. */
    A4,
    A4LengthWidthRatio: A4.width / A4.height,
    materialFull,
    materialA4,
    materialA4Style: materialA4StyleComputed(),
    materialA4StyleComputed,
    material3dBook: { width: 630, height: 630 },
  }
}

export const system = createSystem({ isDebug: false })
