import { url } from './url'

const env = import.meta.env

const withoutScheme = (address: string) => address.replace(/^https?:\/\//, '')

/** Texts by which an address is known to lie on a store that works pictures over. */
export const ownStores = [
  withoutScheme(url.ossUrl),
  withoutScheme(url.ossOriginUrl),
  withoutScheme(env.VITE_OSS_RESOURCE_HOST),
].filter(Boolean)

/** The same for the frames that the video service takes from videos. */
export const videoSnapshots = `${withoutScheme(env.VITE_VIDEO_HOST || location.origin)}/snapshot`
