import type { Database } from 'better-sqlite3'
import type { FileStore } from '../files/FileStore'
import { printDocument } from './documents'
import { firstPageOf } from '../addresses'
import { findAccount, saveProfile } from '../store/accounts'
import { keepFile } from './keepFile'
import { printedDocuments } from './materials'

interface Made {
  id: number
  uid: number
  groupId: number
  name: string
  etag: string
  key: string
  pageTotal: number | null
}

/** Brings materials that an earlier version made into their present form, where nobody has changed them. */
export function renewMaterials(db: Database, _password: string, files: FileStore) {
  db.exec(`
    UPDATE materials SET cover = replace(replace(cover, '-a4.jpg', '-cover.jpg'), '-tall.jpg', '-cover.jpg')
      WHERE cover LIKE '/oss/rooms/%';
    UPDATE materials SET cover = '/oss/app/format_icon/xlsx.png' WHERE name = '现货库存表.xlsx' AND cover = '';
  `)
  // What people design themselves does not come as an upload.
  const made = db
    .prepare(
      `SELECT materials.id, uploads.uid, groupId, uploads.name, etag, key, materials.pageTotal
       FROM materials JOIN uploads USING (etag, key) WHERE status > 0 GROUP BY materials.id`,
    )
    .all() as Made[]
  const save = db.prepare(
    `UPDATE materials SET etag = @etag, key = @key, size = @size,
       cover = iif(cover = @formerCover, @cover, cover) WHERE id = @id`,
  )
  for (const material of made) {
    const content = renewedContent(material, files)
    if (content === undefined) continue
    const file = keepFile(db, files, { ...material, content })
    const covers = { formerCover: firstPageOf(material.etag), cover: firstPageOf(file.etag) }
    save.run({ ...file, ...covers, id: material.id })
  }
}

/**
 * An earlier version gave people who have not signed up the name by which the first of their contacts had saved them.
 * The people of the demo data are called so themselves.
 */
export function renewWaitingNames(db: Database) {
  const waiting = db
    .prepare(
      `SELECT uid FROM accounts WHERE password IS NULL AND companyId IS NULL AND name != mobile
         AND mobile NOT BETWEEN '13800001001' AND '13800001599'
         AND (SELECT count(*) FROM memberships WHERE uid = accounts.uid) = 1`,
    )
    .pluck()
    .all() as number[]
  for (const uid of waiting) {
    const account = findAccount(db, uid)!
    saveProfile(db, account, account.mobile!, account.profile)
  }
}

/** Nothing for a file that is good as it is. */
function renewedContent({ name, key }: Made, files: FileStore): string | Buffer | undefined {
  const printed = printedDocuments.find((document) => `${document.name}.pdf` === name)
  if (printed) {
    // On a machine without Chinese fonts, boxes were printed.
    const hasChinese = /\/FontName \/\S*(CJK|Hans|PingFang|YaHei)/.test(files.read(key).toString('latin1'))
    return hasChinese ? undefined : printDocument(printed.name, printed.pages, printed.isSlides)
  }
  if (!name.endsWith('.ol')) return undefined
  const content = files.read(key).toString()
  const centred = content
    .replace(/("backgroundImage":"\/oss\/rooms\/[^"]*")}/g, '$1,"backgroundPosition":"center"}')
    .replace(
      /(class="cover" style="[^"]*background-image:url\([^)]*\/oss\/rooms\/[^)]*\))"/g,
      '$1;background-position:center"',
    )
  return centred === content ? undefined : centred
}
