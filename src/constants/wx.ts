import { system } from '@/config/system'

const env = import.meta.env
/** The companion mini-program. */
export const wx = {
  USER_NAME: env.VITE_MPA_USER_NAME,
  APP_ID: env.VITE_MPA_APP_ID,
  /** The user id of the platform's own account. */
  PLATFORM_UID: 1000,
}

export const designerWx = {
  ...wx,
  USER_NAME: system.isCompany ? env.VITE_MPA_USER_NAME_DESIGNER : env.VITE_MPA_USER_NAME_DESIGNER_PERSONAL,
}
