import type { Database } from 'better-sqlite3'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { createGroup } from '../store/groups'
import { logoAddress } from './addresses'
import { platform } from './templates'

/**
 * Whom the app shows behind "联系我们". Its settings name the id, so that is the same in every data folder, however
 * many groups people have made there.
 */
const supportGroup = 1_000_000

export function addSupport(db: Database) {
  db.prepare(`UPDATE sqlite_sequence SET seq = ? WHERE name = 'groups'`).run(supportGroup - 1)
  createGroup(db, {
    // Companies would stand in the public directory.
    type: UserGroupConstants.Type.SOCIAL.value(),
    ownerId: platform,
    groupName: '杭州奥砾信息技术有限公司',
    shortName: '奥砾客服',
    description: '使用中的问题和建议，欢迎随时联系我们',
    logo: logoAddress('support'),
    ext: JSON.stringify({
      address: '浙江省杭州市滨江区江南大道588号',
      contacter: '客服中心',
      contactPhone: ['0571-88009000'],
      contactEmail: ['support@orlith.example'],
    }),
  })
}
