/*
 * Measures how far the memory of the browser's page processes rises while a page uploads a 200 MB
 * document. A first page picks the file and learns its path, then gives way to a fresh page that
 * does the upload. Memory is read before the upload and repeatedly during it, and the highest rise
 * is returned as a share of the document's size.
 */
import { execFileSync } from 'node:child_process'
import { randomBytes } from 'node:crypto'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Browser, Page } from 'playwright-core'
import type { App } from '../../tests/app'
import { call, openPhonePage, PHONE_PAGE, reported, reportedValues } from '../../tests/phonePage'
import type { Measurement } from './measurement'

const SIZE = 200 * 1024 * 1024
const SAMPLE_PAUSE = 50
const TIMEOUT = 120_000

/** In bytes, of all processes that run pages. */
async function readPageMemory(browser: Browser): Promise<number> {
  const session = await browser.newBrowserCDPSession()
  const { processInfo } = await session.send('SystemInfo.getProcessInfo')
  await session.detach()
  const ids = processInfo.filter(({ type }) => type === 'renderer').map(({ id }) => id)
  // ps gives the resident memory of each process in kilobytes, one number to a line.
  const sizes = execFileSync('ps', ['-o', 'rss=', '-p', ids.join(',')], { encoding: 'utf8' })
    .trim()
    .split(/\s+/)
  return sizes.reduce((sum, kilobytes) => sum + Number(kilobytes) * 1024, 0)
}

/** Opens a page in which nothing has happened yet, with the document among the phone's files. */
async function prepare(app: App): Promise<{ page: Page; path: string }> {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'))
  const document = join(folder, 'plan.docx')
  // Random bytes, so that nothing on the way can shrink them.
  writeFileSync(document, randomBytes(SIZE))
  try {
    const first = await openPhonePage(app)
    // The wait begins before the call that opens the chooser, since the event could otherwise pass
    // unnoticed.
    const chooser = first.waitForEvent('filechooser')
    await call(first, 'native.openGallery')
    await (await chooser).setFiles(document)
    const [[path]] = (await reported(first)) as [[string]]
    // Opened in the same context before the first page closes, so that it shares the storage of
    // that page.
    const page = await first.context().newPage()
    await first.close()
    await page.goto(`${app.address}/#${PHONE_PAGE}`)
    await page.getByLabel('调用').waitFor()
    return { page, path }
  } finally {
    rmSync(folder, { recursive: true })
  }
}

export async function measureUpload(app: App): Promise<Measurement[]> {
  const { page, path } = await prepare(app)
  await page.waitForTimeout(1000)
  const before = await readPageMemory(app.browser)
  let most = before
  let isDone = false
  const watch = async () => {
    while (!isDone) {
      // Keeps the peak, not the last reading: 300 MB before and 350 MB at most give 25 %.
      most = Math.max(most, await readPageMemory(app.browser))
      await new Promise((resolve) => setTimeout(resolve, SAMPLE_PAUSE))
    }
  }
  page.setDefaultTimeout(TIMEOUT)
  await call(page, 'aliyunUpload.upload', null, path)
  // The flag is set on failure too, as the watching loop would otherwise never end.
  await Promise.all([watch(), reportedValues(page, 'onSuccess').finally(() => (isDone = true))])
  return [
    {
      name: 'Memory that a page takes to hash and upload a 200 MB document, against its size',
      value: `${(((most - before) / SIZE) * 100).toFixed(0)} %`,
    },
  ]
}
