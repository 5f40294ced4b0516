import { nameOf } from './addresses'

/** Raised on the window with the part of the address that changed. */
export const ROUTE_CHANGE = 'historystatechange'

/** The name of a route: "#/design?id=7" is "design". */
export const parseHash = (uri: string) => nameOf(uri.replace(/^#\/?/, '')) || '[index]'

function tellChange(before: string, after: string): void {
  const [formerPage, formerRoute] = partsOf(before)
  const [page, route] = partsOf(after)
  if (page === formerPage && route === formerRoute) return
  dispatchEvent(new CustomEvent(ROUTE_CHANGE, { detail: page === formerPage ? route : page }))
}

function partsOf(address: string): [page: string, route: string] {
  const [page, route = ''] = address.split('#')
  return [nameOf(page), route.replace(/^\//, '')]
}

let isWatched = false

/** A program that changes its own address raises no event of the browser's, so the history tells it here. */
export function watchHistory(): void {
  if (isWatched) return
  isWatched = true
  for (const name of ['pushState', 'replaceState'] as const) {
    const original = history[name]
    const watched: History['pushState'] = (...change) => {
      const before = location.href
      original.apply(history, change)
      try {
        if (change[2] && location.href !== before) tellChange(before, location.href)
      } catch (error) {
        console.warn(`[trace] error in ${name}: ${error}`)
      }
    }
    watched.toString = () => `${name}() { [native code] }`
    history[name] = watched
  }
}
