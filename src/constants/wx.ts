import { system } from '@/config/system'

const env = import.meta.env
/** The user id of the platform's own account. */
const PLATFORM_UID = 1000

/** The companion mini-program. */
export const wx = {
  USER_NAME: env.VITE_MPA_USER_NAME,
  APP_ID: env.VITE_MPA_APP_ID,
  PLATFORM_UID,
}

export const designerWx = {
  USER_NAME: system.isCompany ? env.VITE_MPA_USER_NAME_DESIGNER : env.VITE_MPA_USER_NAME_DESIGNER_PERSONAL,
  PLATFORM_UID,
}
