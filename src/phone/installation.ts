import { sendRequest } from './http'
import { readPlatform } from './systemInfo'

export interface Version {
  name: string
  /** Grows from version to version. */
  code: number
}

export interface AppPackage {
  version: Version
  content: Blob
}

const NOT_SERVED = 1
/** In ms. */
const BACK = 500

/** One of the files that the app was installed with. In a browser that is the build which runs in this page. */
export async function readAppFile(name: string): Promise<string> {
  if (name !== 'manifest.json') throw new Error(`文件不存在: ${name}`)
  return __APP_MANIFEST__
}

/** The same file as the server hands it out now. */
export async function fetchAppFile(name: string): Promise<string> {
  const url = new URL(`/${name}`, location.origin).href
  return (await sendRequest({ method: 'GET', url, params: { t: Date.now() }, isUncached: true })).data
}

/**
 * A browser gets the served build with each start, so it keeps no code: a package that is part of that build
 * by now counts as installed.
 */
async function installInBrowser({ version }: AppPackage): Promise<void> {
  const served = JSON.parse(await fetchAppFile('manifest.json')) as { version: Version }
  if (version.code <= served.version.code) return
  throw { code: NOT_SERVED, message: `${version.name} 版尚未发布到服务器` }
}

/** Takes a package in place of the running app, which then has to start anew. A shell puts its own there. */
export const installer: { install: (app: AppPackage) => Promise<void> } = { install: installInBrowser }

const appWindow = () => window.top ?? window

export function restartApp(): void {
  appWindow().location.reload()
}

export function readInstallation(): { version: string; os: string } {
  return { version: __APP_VERSION__, os: readPlatform() }
}

/** Outside the app, but for the app's own address, which starts it anew. */
export function openInBrowser(url: string): void {
  if (new URL(url).origin !== location.origin) window.open(url, '_blank', 'noopener')
  // A dialog that just closed still goes back in the browser's history, which would end the way to the address.
  else setTimeout(() => appWindow().location.assign(url), BACK)
}

/** Calls back each time the person returns to the app. */
export function onReturn(callback: () => void): void {
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) callback()
  })
}
