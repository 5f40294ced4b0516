/*
 * Adds 60 photos to a new album, and on a second phone 6, and compares the frames while one of
 * them is dragged. All photos are the same JPEG, made once in memory. frameAmong does a whole run,
 * from the sign-in to the closed context.
 */
import sharp from 'sharp'
import type { App } from '../../tests/app'
import { chooseFiles } from '../../tests/phonePage'
import { bundle } from './bundle'
import { dragFrame } from './dragging'
import type { Measurement } from './measurement'

const AT_ONCE = 20
const HOLD = 500

/** What it costs to drag one of many photos in the list of a new album. */
export async function measurePictures(app: App): Promise<Measurement[]> {
  const create = { width: 4000, height: 3000, channels: 3, background: '#47a' } as const
  const buffer = await sharp({ create }).jpeg().toBuffer()
  const script = await bundle('framesInBrowser')
  const frameOf = (count: number) => frameAmong(app, count, buffer, script)
  const [many, few] = [await frameOf(60), await frameOf(6)]
  return [
    {
      name: 'Frame while a photo of 12 megapixels is dragged among 60, against 6',
      value: `${(many / few).toFixed(2)} ×`,
    },
  ]
}

async function frameAmong(app: App, count: number, buffer: Buffer, script: string): Promise<number> {
  const { page, signIn } = await app.openPhone()
  await signIn()
  await page.evaluate(() => (location.hash = '/pages/material/quick-edit'))
  // Adds up to 20 at a time: 60 photos take three turns, 6 take a single one.
  for (let added = 0; added < count;) {
    const files = Array.from({ length: Math.min(AT_ONCE, count - added) }, () => ({
      name: 'photo.jpg',
      mimeType: 'image/jpeg',
      buffer,
    }))
    await page.getByRole('button', { name: '添加图片' }).click()
    await chooseFiles(page, () => page.getByRole('button', { name: '相册' }).click(), ...files)
    // Raised before the wait, which looks for the last photo of the batch by its number: 20 after
    // the first turn, then 40.
    added += files.length
    await page.getByAltText(`第${added}张图片`, { exact: true }).waitFor({ timeout: 120_000 })
  }
  // Both have to run at once, as the copy is there only during the drag. If it doesn't appear, its
  // wait fails and the run with it.
  const [time] = await Promise.all([
    dragFrame(page.locator('.picture-list__picture').nth(4), script, HOLD),
    // The copy under the finger: without it nothing is dragged.
    page.locator('.sortable-fallback').waitFor(),
  ])
  await page.context().close()
  return time
}
