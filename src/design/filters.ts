/** The photo filters in the order in which they are offered: the class that draws one, and its name. */
export const filters = [
  { filter: '', name: '原图' },
  { filter: 'aden', name: '清寡' },
  { filter: 'inkwell', name: '黑白' },
  { filter: 'reyes', name: '复古' },
  { filter: 'gingham', name: '冷淡' },
  { filter: 'walden', name: '候鸟' },
  { filter: 'hudson', name: '云端' },
  { filter: 'earlybird', name: '哥特风' },
  { filter: 'mayfair', name: '艳丽' },
  { filter: 'lofi', name: '沧桑' },
  { filter: '_1977', name: '红粉' },
  { filter: 'brooklyn', name: '布鲁克林' },
  { filter: 'xpro2', name: '淡雅' },
  { filter: 'nashville', name: '浪漫' },
  { filter: 'clarendon', name: '明亮' },
  { filter: 'willow', name: '柔和黑' },
  { filter: 'rise', name: '暖色' },
  { filter: 'slumber', name: '梦幻' },
  { filter: 'brannan', name: '神秘' },
  { filter: 'valencia', name: '复古' },
  { filter: 'toaster', name: '烘烤' },
  { filter: 'stinson', name: '静物' },
]

/** The photo filter among the classes of an element. */
export const findFilter = (classes: Iterable<string>) =>
  [...classes].find((name) => filters.some(({ filter }) => filter === name))
