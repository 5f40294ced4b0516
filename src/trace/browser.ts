import { readNetworkType } from '@/phone/systemInfo'
import { uniqueId } from './ids'

/** How the program stands in the browser. It doesn't change while it runs. */
export const screenInfo = {
  sr: `${screen.width}x${screen.height}`,
  vp: `${innerWidth}x${innerHeight}`,
  ct: readNetworkType() ?? '',
}

const OWN_COOKIE = '_ft_uid'
const COOKIE_LIFE = 15_552_000

const readCookie = (name: string) =>
  document.cookie
    .split('; ')
    .find((cookie) => cookie.startsWith(`${name}=`))
    ?.slice(name.length + 1)

let cookieId: string | null | undefined

/** Who uses this browser, where the program doesn't know him. Null where no cookie can be kept. */
export function readCookieId(): string | null {
  if (cookieId) return cookieId
  try {
    cookieId = readCookie('_uid_') || readCookie(OWN_COOKIE)
  } catch (error) {
    console.warn('[trace] can not get cookie:', error)
  }
  return (cookieId ||= makeCookieId())
}

function makeCookieId(): string | null {
  const id = uniqueId()
  try {
    document.cookie = `${OWN_COOKIE}=${id}; max-age=${COOKIE_LIFE}`
    return document.cookie ? id : null
  } catch (error) {
    console.warn('[trace] can not set cookie: ', error)
    return null
  }
}

/** Runs at once when the page has loaded, else then. */
export function whenLoaded(callback: () => void): void {
  if (document.readyState === 'complete') callback()
  else addEventListener('load', callback, { once: true })
}
