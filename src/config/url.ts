const env = import.meta.env

/** The address that a setting names, without a slash at its end. Without a setting it lies on the page's own origin. */
function address(setting: string, ownPath = ''): string {
  return (setting || location.origin + ownPath).replace(/\/+$/, '')
}

function endpoint(host: string): string {
  return `${address(host)}/gateway/api`
}

const ossUrl = `${address(env.VITE_OSS_URL, '/oss')}/`

export const url = {
  serviceUrl: endpoint(env.VITE_UPLOAD_SERVICE),
  basic: endpoint(env.VITE_BASIC_SERVICE),
  tp: endpoint(env.VITE_TP_SERVICE),
  service: endpoint(env.VITE_BOSS_SERVICE),
  th: endpoint(env.VITE_ASSISTANT_SERVICE),
  fund: endpoint(env.VITE_FUND_SERVICE),
  lp: endpoint(env.VITE_LP_SERVICE),
  uploadService: address(env.VITE_UPLOAD_SERVICE),
  /** Takes the designed materials of both programs. */
  designerUploadService: address(env.VITE_DESIGNER_UPLOAD_SERVICE || env.VITE_UPLOAD_SERVICE),
  mobile: address(env.VITE_MOBILE_SERVICE),
  /** The web site for uploads from a computer. */
  webConsole: address(env.VITE_WEB_CONSOLE_URL, '/console'),
  /** Figures on all materials of a user or group. Empty: the app shows its own. */
  statistics: env.VITE_STATISTICS_URL ?? '',
  /** Files that change without a new build of the app. */
  staticHost: address(env.VITE_STATIC_HOST),

  /** The collector of the usage figures. A record is appended as the query. */
  traceUrl: `${address(env.VITE_TRACE_HOST)}/r.png?`,

  /** Pages for customers, who open them from a shared link. */
  weixinUrl: address(env.VITE_WEIXIN_URL, '/open/weixin'),
  mpaShareUrl: `${address(env.VITE_MPA_SHARE_HOST, '/open')}/ostrane/${env.VITE_MPA_APP_ID}`,
  h5Url: address(env.VITE_H5_URL, '/open/h5'),

  /** The object store's own address; records that carry it are rewritten to `ossUrl`, the public one. */
  ossOriginUrl: `${address(env.VITE_OSS_ORIGIN_URL, '/oss-origin')}/`,
  ossUrl,
  ossBucket: env.VITE_OSS_BUCKET,
  defaultVideoCover: `${ossUrl}common/img/video_cover.jpg`,
  defaultAudioCover: `${ossUrl}common/img/audio_cover.jpg`,
  placeholderImg: `${ossUrl}app/resource/placeholder.png`,
}
