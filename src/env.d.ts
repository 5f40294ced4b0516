declare module 'virtual:icons.css'
declare module 'virtual:iconSprite' {
  const sprite: string
  export default sprite
}

declare const __APP_VERSION__: string
/** The text of the build's own manifest.json. */
declare const __APP_MANIFEST__: string
/** Whether the build holds the pages on which developers try things. */
declare const __TRIAL_PAGES__: boolean

/** A setting that is not declared here is a type error. */
interface ViteTypeOptions {
  strictImportMetaEnv: unknown
}

/** The settings of `.env` that are built into the app. An empty one is the empty text. */
interface ImportMetaEnv {
  readonly VITE_IS_COMPANY: string
  readonly VITE_SETTING_GROUP: string
  readonly VITE_SETTING_SERVICE: string
  readonly VITE_SETTING_DATA_ANALYSIS: string

  readonly VITE_STAFF_PASSWORD: string
  readonly VITE_DEFAULT_ADDRESS: string
  readonly VITE_EMAIL_SUFFIXES: string
  readonly VITE_REVIEW_MOBILE: string
  readonly VITE_OPERATOR_NAME: string
  readonly VITE_SUPPORT_GROUP: string

  readonly VITE_UPLOAD_SERVICE: string
  readonly VITE_BASIC_SERVICE: string
  readonly VITE_TP_SERVICE: string
  readonly VITE_BOSS_SERVICE: string
  readonly VITE_ASSISTANT_SERVICE: string
  readonly VITE_FUND_SERVICE: string
  readonly VITE_LP_SERVICE: string
  readonly VITE_DESIGNER_UPLOAD_SERVICE: string
  readonly VITE_STATIC_HOST: string
  readonly VITE_MOBILE_SERVICE: string
  readonly VITE_API_DOMAINS: string

  readonly VITE_OSS_URL: string
  readonly VITE_OSS_ORIGIN_URL: string
  readonly VITE_OSS_BUCKET: string
  readonly VITE_OSS_RESOURCE_HOST: string
  readonly VITE_VIDEO_HOST: string
  readonly VITE_WEIXIN_URL: string
  readonly VITE_H5_URL: string
  readonly VITE_MPA_SHARE_HOST: string
  readonly VITE_WEB_CONSOLE_URL: string
  readonly VITE_STATISTICS_URL: string

  readonly VITE_APP_KEY: string
  readonly VITE_APP_ID: string
  readonly VITE_UPDATE_KEY: string
  readonly VITE_MPA_APP_ID: string
  readonly VITE_MPA_USER_NAME: string
  readonly VITE_MPA_USER_NAME_DESIGNER: string
  readonly VITE_MPA_USER_NAME_DESIGNER_PERSONAL: string
  readonly VITE_TRACE_HOST: string
  readonly VITE_TRACE_PID: string
  readonly VITE_TRACE_PID_DEBUG: string
}
