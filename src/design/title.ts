/** The name of a designed material without what marks it as one. A title may hold dots. */
export const titleOf = (name = '') => name.replace(/\.q?ol$/i, '')
