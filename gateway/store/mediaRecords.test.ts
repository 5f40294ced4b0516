/*
 * Runs the migrations up to the one that creates the media libraries against an in-memory database
 * that already holds uploads. The old schema has to be filled before that last step, because the
 * step itself copies the uploads over. What it made is then read through the ordinary search
 * functions.
 */
import Database from 'better-sqlite3'
import { expect, it } from 'vitest'
import { findMedia, findMediaTags } from './mediaSearch'
import { migrations } from './migrations'

it('takes over what was uploaded before there were libraries', () => {
  const db = new Database(':memory:')
  const created = migrations.findIndex((migration) => migration.includes('CREATE TABLE mediaRecords'))
  for (const migration of migrations.slice(0, created)) db.exec(migration)
  db.exec(`
    INSERT INTO accounts (uid, name, profile, cdate) VALUES (1, '甲', '{}', 0), (2, '乙', '{}', 0);
    INSERT INTO groups (id, type, ownerId, groupName, shortName, description, logo, tag, attribute, ext, cdate)
      VALUES (5, 1, 1, '', '', '', '', '', 0, '', 0);
    INSERT INTO memberships (groupId, uid, type, cdate) VALUES (5, 1, 1, 0), (5, 2, 2, 0);
  `)
  const add = db.prepare(
    `INSERT INTO uploads (uid, groupId, name, etag, key, size, fields, cdate) VALUES (?, ?, '', ?, ?, 0, ?, ?)`,
  )
  // The etag comes from the key alone, so the same key twice counts as the same file.
  const upload = (uid: number, groupId: number, key: string, cdate: number, fields: object = {}) =>
    add.run(
      uid,
      groupId,
      key.replace(/\W/g, ''),
      key,
      JSON.stringify({ isSaveToResource: '1', ...fields }),
      cdate,
    )
  upload(1, 5, 'material/1/a.png', 100, { tag: '会议, "新品",会议' })
  upload(1, 5, 'material/1/b.png', 100)
  upload(1, 5, 'video/c.mov', 101)
  upload(1, 5, 'material/1/a.png', 300)
  // User 2 is a plain member of group 5, whose attribute is 0, so this one is left out.
  upload(2, 5, 'cover/2/no-right.png', 102)
  upload(2, 0, 'cover/2/own.png', 103)
  upload(2, 0, 'cover/2/unwanted.png', 104, { isSaveToResource: '0' })

  db.exec(migrations[created])
  const page = { limit: 9, offset: 0 }
  const found = (library: number) =>
    findMedia(db, { library }, page).map(({ key, type, nativeDate }) => [key, type, nativeDate])
  // Two files share the time 100, so b.png moves to 101 and pushes c.mov to 102. The second a.png,
  // at 300, adds nothing.
  expect(found(5)).toEqual([
    ['video/c.mov', 3, 102],
    ['material/1/b.png', 1, 101],
    ['material/1/a.png', 1, 100],
  ])
  expect(found(-2)).toEqual([['cover/2/own.png', 1, 103]])
  // The repeated word counts once, and the quotes survive the splitting.
  expect(findMediaTags(db, 5, 4, page).map(({ value, num }) => [value, num])).toEqual([
    ['会议', 1],
    ['"新品"', 1],
  ])
  db.close()
})
