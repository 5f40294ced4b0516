const env = import.meta.env

/** Under this name the update service knows the app. */
export const appId = env.VITE_APP_ID
/** Packages signed with another key, and without a setting all of them, are refused. */
export const updateKey = env.VITE_UPDATE_KEY
