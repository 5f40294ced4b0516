/** Designs have more than one ending. */
export const isDesignType = (fileType: string) => ['ol', 'qol'].includes(fileType.toLowerCase())

/** The name of a designed material without what marks it as one. A title may hold dots. */
export const titleOf = (name = '') => name.replace(/\.q?ol$/i, '')

const withoutEnding = (name: string) => name.replace(/\.[^.]*$/, '')
const isDigest = (title: string) => /^[\da-f]{32}$/.test(title)

/** The name of any material as people see it. A design that never got a title is named by its digest. */
export function shownTitle(name = ''): string {
  const title = withoutEnding(name)
  return isDigest(title) ? '未命名' : title
}

/** What somebody has called the material so far: nothing where the digest stands in. */
export function givenTitle(name = ''): string {
  const title = withoutEnding(name)
  return isDigest(title) ? '' : title
}
