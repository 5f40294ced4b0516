/*
 * Changes two materials in a test gateway's database, runs `renewMaterials` and compares the rows.
 * One gets a document of boxes, as if its characters had had no glyphs, the other a document with
 * text of its own.
 */
import { join } from 'node:path'
import Database from 'better-sqlite3'
import { expect, it } from 'vitest'
import { makePdf } from '../samplePdf'
import { startTestGateway } from '../testing'
import { FileStore } from '../files/FileStore'
import { keepFile } from './keepFile'
import { renewMaterials } from './renewal'

it('prints the documents anew that an older gateway printed without a Chinese font, and leaves the others', async () => {
  const gateway = await startTestGateway()
  const open = () => new Database(join(gateway.dataFolder, 'gateway.sqlite'))
  const read = (name: string) => {
    const db = open()
    const row = db.prepare('SELECT id, etag, key, cover FROM materials WHERE name = ?').get(name)
    db.close()
    return row as { id: number; etag: string; key: string; cover: string }
  }
  try {
    const [boxes, changed] = ['餐桌系列产品单页.pdf', '樱桃木检测报告.pdf']
    // Has to be read before the update below, as this untouched row is what the renewal must bring
    // back.
    const printed = read(boxes)
    const db = open()
    const files = new FileStore(join(gateway.dataFolder, 'files'), 0)
    const update = db.prepare('UPDATE materials SET etag = ?, key = ?, cover = ? WHERE name = ?')
    const old = keepFile(db, files, { uid: 1001, groupId: 0, name: boxes, content: makePdf(['□□□']) })
    update.run(old.etag, old.key, `/oss/view/${old.etag}/1.png`, boxes)
    const own = keepFile(db, files, { uid: 1001, groupId: 0, name: '新.pdf', content: makePdf(['自己的']) })
    update.run(own.etag, own.key, '/oss/own.png', changed)
    renewMaterials(db, '', files)
    db.close()

    // Compares id, etag, key and cover, so the row has to be the same one and point to the same
    // file as at the start.
    expect(read(boxes)).toEqual(printed)
    expect(read(changed)).toMatchObject({ etag: own.etag, cover: '/oss/own.png' })
  } finally {
    await gateway.close()
  }
})
