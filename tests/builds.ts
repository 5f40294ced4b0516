import { fileURLToPath } from 'node:url'

/** The forms of the app that browser tests use, each with what sets it apart. */
export const builds = {
  app: {},
  /** Without the company's address book. */
  personal: { VITE_IS_COMPANY: 'false' },
  /** With the developers' trial pages. */
  trial: { TRIAL_PAGES: 'true' },
}

export type Build = keyof typeof builds

const cache = fileURLToPath(new URL('../.cache/tests/', import.meta.url))
export const folderOf = (name: Build) => `${cache}${name}`
export const cacheOf = (name: Build) => `${cache}vite-${name}`
