/** The name of a designed material without what marks it as one. A title may hold dots. */
export const titleOf = (name = '') => name.replace(/\.q?ol$/i, '')

/** The name of any material as people see it. A design that never got a title is named by its digest. */
export function shownTitle(name = ''): string {
  const title = name.replace(/\.[^.]*$/, '')
  return /^[\da-f]{32}$/.test(title) ? '未命名' : title
}
