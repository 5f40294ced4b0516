import type { Database } from 'better-sqlite3'
import { logoAddress } from './addresses'

const logos = {
  杭州栖木家居有限公司: 'qimu',
  杭州栖木空间设计工作室: 'studio',
  宁波海川木业有限公司: 'haichuan',
  长三角家居展友会: 'fair',
}

/** Gives the groups of the earlier steps a logo, unless they have chosen one. */
export function addLogos(db: Database) {
  const save = db.prepare(`UPDATE groups SET logo = ? WHERE groupName = ? AND logo = ''`)
  for (const [groupName, logo] of Object.entries(logos)) save.run(logoAddress(logo), groupName)
}
