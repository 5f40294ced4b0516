/*
 * Tests how the app sends, fetches, shrinks and writes files, through calls made inside one page
 * that all tests share. `keep` picks files in the gallery and returns the paths the app gave them;
 * `call` then starts an operation, and `reported` or `reportedValues` collect what its callbacks
 * received. `requests` is shared as well: the listener set up in `beforeAll` fills it, and tests
 * empty it before the stretch they want to count.
 */
import { randomBytes } from 'node:crypto'
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { makePdf } from '../gateway/samplePdf'
import { md5 } from '../gateway/testUploads'
import { type App, startApp } from './app'
import { call, chooseFiles, openPhonePage, reported, reportedValues } from './phonePage'

interface Status {
  tag: string
  isEnd?: boolean
}

let app: App
let page: Page
let requests: string[]

beforeAll(async () => {
  app = await startApp('trial')
  page = await openPhonePage(app)
  page.on('request', (request) => {
    // Downloads and other GET requests are left out, so the list holds what was sent. Paths are
    // kept without their query, which lets tests compare them exactly.
    if (request.method() !== 'GET') requests.push(new URL(request.url()).pathname)
  })
})
afterAll(() => app.close())

async function keep(...files: Parameters<typeof chooseFiles>[2][]): Promise<string[]> {
  await chooseFiles(page, () => call(page, 'native.openGallery', 0, 9), ...files)
  const [paths] = await reported(page)
  // Emptied after the files are chosen, so that a test counts only what its own calls send. This
  // is also the first assignment of the list.
  requests = []
  return paths as string[]
}

/**
 * Random noise hardly compresses, so the PNG stays near its 720,000 raw bytes (600 × 400 × 3) and
 * gives the upload some progress to report.
 */
async function noise(name: string) {
  const picture = sharp({
    create: {
      width: 600,
      height: 400,
      channels: 3,
      background: '#000',
      noise: { type: 'gaussian', mean: 128, sigma: 40 },
    },
  })
  return { name, buffer: await picture.png().toBuffer() }
}

it('sends a batch of pictures with progress, and closes it with its last success', async () => {
  const paths = await keep(await noise('a.png'), await noise('b.png'))
  await call(
    page,
    'file.uploadImage',
    [...paths, 'file:///_doc/missing.png'],
    '$callback',
    '$callback',
    '$callback',
  )
  await expect.poll(async () => JSON.stringify(await reportedValues(page, '$callback'))).toContain('isEnd')
  const reports = (await reportedValues(page, '$callback')) as [Status, ...unknown[]][]
  // A success carries one value besides its status, the address of the stored picture; progress
  // rows carry three and are told apart by that.
  const done = reports.filter(([, ...values]) => values.length === 1 && String(values[0]).startsWith('http'))
  expect(done.map(([{ tag }]) => tag).sort()).toEqual([...paths].sort())
  // Just one report may carry `isEnd`, and it must be the last success, although the missing file
  // at the end of the batch fails. The next check adds that nothing is reported after it.
  expect(reports.filter(([{ isEnd }]) => isEnd)).toEqual([done.at(-1)])
  expect(reports.at(-1)).toEqual(done.at(-1))
  for (const path of paths) {
    const percents = reports
      .filter(([{ tag }, ...rest]) => tag === path && rest.length === 3)
      .map((row) => Number(row[3]))
    expect(percents.at(-1)).toBe(100)
    // Comparing with a sorted copy shows that the percentage does not fall along the way.
    expect(percents).toEqual([...percents].sort((a, b) => a - b))
  }
  for (const [, url] of done) {
    const { headers } = await fetch(url as string)
    expect(headers.get('content-type')).toBe('image/png')
  }
})

it('sends a document once, and not again while it is unchanged', async () => {
  const content = makePdf(['第1页', '第2页'])
  const [path] = await keep({ name: 'plan.pdf', buffer: content })
  await call(page, 'aliyunUpload.upload', null, path)
  expect(await reportedValues(page, 'onSuccess')).toEqual([
    [expect.objectContaining({ name: 'plan.pdf' }), md5(content)],
  ])
  // The whole list is compared: one request for the policy, one for the file, and no third.
  expect(requests).toEqual(['/drovane/aliyun/oss/material/policy', '/oss/'])
  // Asks for the second page of the document as a picture, which the gateway can serve only if the
  // PDF arrived readable.
  const second = await fetch(`${app.address}/oss/view/${md5(content)}/2.png!jpg_1k`)
  expect(second.headers.get('content-type')).toBe('image/jpeg')

  requests = []
  // The checksum from the first upload is handed in; since the file still matches it, success is
  // reported without sending anything.
  await call(page, 'aliyunUpload.upload', null, path, md5(content))
  await reportedValues(page, 'onSuccess')
  expect(requests).toEqual([])
})

it('sends a video in parts, and a part that fails once again', async () => {
  const content = randomBytes(3_500_000)
  const [path] = await keep({ name: 'CLIP.MP4', buffer: content })
  // Only the first attempt at part 2 is aborted. It still counts as a request, so the list must
  // show that part twice.
  await page.route('**/local/video/*/2', (route) => route.abort(), { times: 1 })
  await call(page, 'aliyunUpload.upload', null, path)
  const [[, videoId]] = await reportedValues(page, 'onSuccess')
  expect(requests.filter((path) => path.endsWith('/2'))).toHaveLength(2)
  expect((await reportedValues(page, 'onProcess')).at(-1)).toEqual([content.length, content.length])

  const address = `${app.address}/oss/video/${videoId}.mp4`
  const stored = Buffer.from(await (await fetch(address)).arrayBuffer())
  // Comparing random bytes reveals a part that is missing, doubled or out of order.
  expect(stored.equals(content)).toBe(true)
})

it('fetches a file once, however many ask for it, and keeps nothing of a failed download', async () => {
  const address = `${app.address}/oss/avatar/default_avatar.png?v=1`
  let count = 0
  await page.route(address, async (route) => {
    count++
    // Holds the first download long enough for the second call to arrive while it is still
    // running; otherwise that call might just find the finished file.
    await new Promise((resolve) => setTimeout(resolve, 300))
    await route.continue()
  })
  const paths: unknown[] = []
  await call(page, 'file.download', address, true)
  await call(page, 'file.download', address, true)
  paths.push(...(await reported(page)))
  // Asks once more after the download is complete, so the same path must now come from the stored
  // file, with the count still at one.
  await call(page, 'file.download', address, true)
  paths.push(...(await reported(page)))
  expect(paths).toEqual([expect.stringMatching(/^_downloads\/[\da-f]{32}\.png$/), paths[0]])
  expect(count).toBe(1)

  // The second attempt matters: had the first kept the error answer as a file, this one would
  // succeed.
  for (let attempt = 0; attempt < 2; attempt++) {
    await call(page, 'file.getFile', `${app.address}/oss/missing.png`)
    await reported(page, '失败')
  }
})

it('makes smaller copies without losing what a picture is', async () => {
  const transparent = await sharp({ create: { width: 8, height: 8, channels: 4, background: '#0000' } })
    .png()
    .toBuffer()
  const moving = Buffer.from(
    'R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAAh+QQBAAAAACwAAAAAAQABAAACAUQAOw==',
    'base64',
  )
  const [png, gif] = await keep(
    { name: 'a.png', buffer: transparent },
    { name: 'b.gif', buffer: moving, mimeType: 'image/gif' },
  )
  // Reads a file back through the app as a data URL; the part after the comma is the base64
  // content.
  const content = async (path: unknown) => {
    await call(page, 'file.getFileDataUrl', path)
    const [data] = (await reported(page)) as [string]
    return Buffer.from(data.split(',')[1], 'base64')
  }

  await call(page, 'file.zipImage', gif)
  // The GIF has to come back byte for byte, as encoding it again could lose its movement.
  expect((await content((await reported(page))[0])).equals(moving)).toBe(true)

  await call(page, 'image.zipImage', [png, 'https://example.com/a.png'])
  const [[copy, remote]] = (await reported(page)) as [string[]]
  // A remote picture is not copied; its address just gains a parameter asking the server for a
  // width of 240.
  expect(remote).toBe('https://example.com/a.png?x-oss-process=image/resize,w_240')
  const { dominant } = await sharp(await content(copy)).stats()
  // The source is fully transparent with black beneath, so losing the transparency carelessly
  // would give black; the copy must come out nearly white.
  expect(Math.min(dominant.r, dominant.g, dominant.b)).toBeGreaterThan(240)
})

it('writes on in its own files, and keeps a picture of SVG that can be drawn and read', async () => {
  await call(page, 'native.writeToFile', 'notes/today.txt', '一')
  const [path] = await reported(page)
  // Writing to the path returned before appends and keeps the path, so 一 and 二 read back as 一二.
  await call(page, 'native.writeToFile', path, '二')
  expect(await reported(page)).toEqual([path])
  await call(page, 'file.getTextFromUrl', path)
  expect(await reported(page)).toEqual(['一二'])

  // `&nbsp;` and an unclosed `<br>` are fine in HTML but not in XML, by which an SVG image is
  // parsed, so the markup must be put right before it is stored.
  await call(page, 'svg.toFile', '<svg width="20" height="10"><text>a&nbsp;b</text><br></svg>')
  const [picture] = await reported(page)
  await call(page, 'file.getFileDataUrl', picture)
  const [data] = await reported(page)
  const width = await page.evaluate(async (source) => {
    const image = new Image()
    image.src = source
    // `decode()` rejects when the picture cannot be drawn, so a malformed file fails here and not
    // merely by a wrong width.
    await image.decode()
    return image.naturalWidth
  }, data as string)
  expect(width).toBe(20)
})
