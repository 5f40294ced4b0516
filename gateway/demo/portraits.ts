import type { Database } from 'better-sqlite3'
import { portraitAddress } from './addresses'

/** Characters that are common in the names of women. */
const womenNames = /[兰华蓉雪静雨柳姐薇佳小曼怡雅梦文燕桐]/

/** Gives everybody whom the earlier steps made a face. The ones who signed up themselves choose their own. */
export function addPortraits(db: Database) {
  const people = db
    .prepare(
      `SELECT uid, name FROM accounts
       WHERE mobile BETWEEN '13800001001' AND '13800001599' AND ifnull(profile ->> 'avatar', '') = ''`,
    )
    .all() as { uid: number; name: string }[]
  const save = db.prepare(`UPDATE accounts SET profile = json_set(profile, '$.avatar', ?) WHERE uid = ?`)
  people.forEach(({ uid, name }, index) => {
    // A woman's given name says more than her family name.
    save.run(portraitAddress(womenNames.test(name.slice(1)) ? 'woman' : 'man', index % 12), uid)
  })
}
