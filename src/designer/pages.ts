import { askMainPage, closeDesigner, openMainPage, standsAlone } from '@/framework/mainApp'
import { askPage, closePage, encodeParams, tellNotOpen } from '@/framework/navigation'
import type { PageAccess } from '@/framework/pageAccess'
import { pageStack } from '@/phone/pages/pageStack'

/** The raw texts of a query. What stands behind a second "=" is cut off. */
export function readQuery(query: string): Record<string, string | undefined> {
  const pairs = query.replace(/^\?/, '').split('&')
  return Object.fromEntries(pairs.map((pair) => pair.split('=')).map(([key, value]) => [key, value]))
}

/** The designer stands on a page of the main app, which opens all pages but the designer's own. */
export const pages: PageAccess = {
  readParams: () => readQuery(location.search),
  canOpen(path) {
    const isThere = pageStack.isListed(path) || !standsAlone()
    if (!isThere) tellNotOpen()
    return isThere
  },
  open: (path, params = {}, animation) =>
    pageStack.isListed(path)
      ? pageStack.open(path, encodeParams(params), animation)
      : openMainPage(path, params),
  ask: (path, params) => (pageStack.isListed(path) ? askPage(path, params) : askMainPage(path, params)),
  close(result) {
    if (pageStack.pages.length > 1) closePage(result)
    else closeDesigner()
  },
}
