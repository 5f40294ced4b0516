/*
 * Sends files to a running gateway over HTTP and fetches them back, to check what is stored,
 * refused, converted and recorded. Files go in under a policy, by the cover form or as parts of a
 * video, and come out under the oss addresses, while uploadOf looks into the database for what no
 * answer shows. The tests share one gateway and one session, so stored files and records pile up
 * from test to test, and the last test relies on that.
 */
import { existsSync, readdirSync } from 'node:fs'
import { request } from 'node:http'
import { join } from 'node:path'
import Database from 'better-sqlite3'
import sharp from 'sharp'
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { demoSignIns } from '../demo/index'
import { makePdf } from '../samplePdf'
import { findUpload } from '../store/uploads'
import { startTestGateway } from '../testing'
import { askPolicy, md5, sendObject, uploadFile } from '../testUploads'
import { makeClaimingPdf, makeEndlessJpeg, makeEndlessWebp } from './attackFiles'

/**
 * Kept small so that files above the limit are cheap to send. The expected messages below name it
 * as 4MB, so both have to change together.
 */
const limit = 4 * 1024 * 1024
const specimen = 'tamsel.drovane.spread.material.specimen.'

let gateway: Awaited<ReturnType<typeof startTestGateway>>
let session: string

beforeAll(async () => {
  gateway = await startTestGateway({ uploadLimit: limit })
  session = await gateway.signIn(demoSignIns[0].mobile)
})
afterAll(() => gateway.close())

const get = (path: string, init?: RequestInit) => fetch(new URL(path, gateway.address), init)
const bytesOf = async (response: Response) => Buffer.from(await response.arrayBuffer())
/**
 * Opens the gateway's database a second time, read-only, and closes it even when the lookup
 * throws. The argument is the MD5 of the content, or the video id for a video that came in parts.
 */
const uploadOf = (etag: string) => {
  const db = new Database(join(gateway.dataFolder, 'gateway.sqlite'), { readonly: true })
  try {
    return findUpload(db, etag)
  } finally {
    db.close()
  }
}

const fileOf = (name: string, content: Buffer) => ({ address: gateway.address, session, name, content })

const upload = (
  name: string,
  content: Buffer,
  ...options: [Record<string, string>?, Record<string, string>?]
) => uploadFile(fileOf(name, content), ...options)

/**
 * Answers the parsed body whatever the status, so refusals can be compared as well. The default
 * name says JPEG for any content, which must not matter, as the type is told by the bytes.
 */
async function uploadCover(
  content: Buffer,
  name = 'photo.jpg',
  fields: Record<string, string> = {},
  who = session,
) {
  const form = new FormData()
  form.append('file', new Blob([new Uint8Array(content)]), name)
  for (const [field, value] of Object.entries(fields)) form.append(field, value)
  const response = await get(`drovane/file/upload/cover?session=${who}`, { method: 'POST', body: form })
  return response.json()
}

/**
 * Gives an unfinished sharp pipeline, not bytes: the caller picks the format and calls toBuffer.
 */
const picture = (width: number, height: number, background = '#a33') =>
  sharp({ create: { width, height, channels: 3, background } })

describe('a file under a policy', () => {
  it('is stored, given out as it came, and recorded with what belongs to it', async () => {
    const content = Buffer.from('<page>样册</page>')
    const path = await upload('价格 表,1.ol', content, {}, { cookie: 'group=1' })

    const response = await get(path)
    expect(await bytesOf(response)).toEqual(content)
    expect(response.headers.get('access-control-allow-origin')).toBe('*')
    expect(await bytesOf(await get(path.replace('/oss/', '/oss-origin/')))).toEqual(content)
    expect(uploadOf(md5(content))).toMatchObject({
      uid: 1001,
      // The individual group: the user himself.
      groupId: 0,
      name: '价格 表,1.ol',
      size: content.length,
    })
  })

  it('is refused when it is not what the policy names, and leaves nothing behind', async () => {
    const [content, other] = [Buffer.from('plan A'), Buffer.from('plan B')]
    const { data } = await askPolicy(fileOf('a.txt', content))
    const key = `${data.dir}${md5(content)}.txt`
    const later = new Date(Date.now() + 2 * 60 * 60 * 1000)

    // The policy is readable JSON, so it can be unpacked, given an expiry two hours ahead and
    // packed again. The signature sent with it still belongs to the old text, and that mismatch is
    // what has to be noticed.
    const grant = JSON.parse(Buffer.from(data.policy, 'base64url').toString())
    const forged = Buffer.from(JSON.stringify({ ...grant, expires: later.getTime() })).toString('base64url')
    // The first attempt has content of the same length as promised, 6 bytes, so the size cannot
    // give it away and the digest must. The second sends 12 bytes instead of 6. The third has the
    // right content but a key that climbs out of its folder.
    const attempts = [
      sendObject(data, fileOf('a.txt', other), key),
      sendObject(data, fileOf('a.txt', Buffer.concat([content, other])), key),
      sendObject(data, fileOf('a.txt', content), `${data.dir}../../${md5(content)}.txt`),
      sendObject({ ...data, policy: forged }, fileOf('a.txt', content)),
      sendObject({ ...data, signature: '' }, fileOf('a.txt', content)),
    ]
    for (const { status } of await Promise.all(attempts)) expect([403, 413]).toContain(status)
    expect((await get(`oss/${key}`)).status).toBe(404)
    // Content that was refused after it had arrived must be gone from the folder for unfinished
    // files too, not merely be missing under its key.
    expect(readdirSync(join(gateway.dataFolder, 'files/incoming'))).toEqual([])
  })

  it.each([
    ['a file above the limit', 'a.pdf', { size: String(limit + 1) }, '文件不能超过4MB'],
    ['a design that no phone can hold', 'a.ol', { size: String(40 * 1024 ** 2) }, '文件不能超过4MB'],
    ['a broken MD5', 'a.pdf', { etag: '../x' }, '参数 etag 有误'],
    ['a suffix that could lead elsewhere', 'a.pdf/../x', {}, '文件名的后缀只能由字母和数字组成'],
  ])('gets no policy for %s', async (_case, name, further, errorMessage) => {
    expect(await askPolicy(fileOf(name, Buffer.from('x')), further)).toMatchObject({
      success: false,
      errorMessage,
    })
  })

  it('needs a session', async () => {
    // A missing session is answered in a form of its own, with error_code and without success. The
    // cover upload has to give the very same answer, hence the comparison with toEqual below.
    const answer = await askPolicy(fileOf('a.txt', Buffer.from('x')), { session: 'no-session' })
    expect(answer.error_code).toBe('1088')
    expect(answer).not.toHaveProperty('success')
    expect(await uploadCover(Buffer.from('x'), 'a.jpg', {}, 'no-session')).toEqual(answer)
  })
})

describe('a cover', () => {
  it('is told by its content, and keeps the further fields of its form', async () => {
    const content = await picture(40, 30).png().toBuffer()
    const fields = { tag: '展会', ownerGid: '3', isSaveToResource: '1', folder: 'material' }
    // The name says JPEG, but the content is PNG, and the key has to end in .png. The session
    // field travels in the form too, yet the recorded fields must equal the list without it.
    const { success, data } = await uploadCover(content, '展台 1.jpg', { ...fields, session: 'secret' })
    expect([success, data]).toEqual([true, `material/1001/${md5(content)}.png`])
    expect((await get(`oss/${data}`)).headers.get('content-type')).toBe('image/png')
    expect(uploadOf(md5(content))).toMatchObject({ name: '展台 1.jpg' })
    expect(uploadOf(md5(content))?.fields).toEqual(fields)
  })

  it('belongs to the group that comes along, whichever is current when it arrives', async () => {
    const content = await picture(30, 30).png().toBuffer()
    // The form carries the group as the text '4', and the record has to hold the number 4.
    const company = 4
    const fields = { ownerGid: String(company) }
    expect(await uploadCover(content, 'a.png', fields)).toMatchObject({ success: true })
    expect(uploadOf(md5(content))?.groupId).toBe(company)
  })

  it('needs no file name', async () => {
    const content = await picture(20, 20).png().toBuffer()
    // The body is written by hand because FormData gives a file a name of its own accord. Without
    // one, the gateway falls back to the MD5 and the detected extension for the recorded name.
    const head = 'Content-Disposition: form-data; name="file"\r\nContent-Type: application/octet-stream'
    const body = Buffer.concat([Buffer.from(`--x\r\n${head}\r\n\r\n`), content, Buffer.from('\r\n--x--\r\n')])
    const headers = { 'Content-Type': 'multipart/form-data; boundary=x' }
    const response = await get(`drovane/file/upload/cover?session=${session}`, {
      method: 'POST',
      body: new Uint8Array(body),
      headers,
    })
    expect(await response.json()).toEqual({ success: true, data: `cover/1001/${md5(content)}.png` })
  })

  it('is a picture or a video of permitted size', async () => {
    const refused = { success: false, errorMessage: '只能上传图片和视频' }
    expect(await uploadCover(Buffer.from('<html></html>'))).toMatchObject(refused)
    // One byte above the limit. Zeros are no picture either, so the expected message also shows
    // that the size is judged before the content.
    const large = await uploadCover(Buffer.alloc(limit + 1))
    expect(large).toMatchObject({ success: false, errorMessage: '文件过大' })
    // Far above it, the answer has to get through while the sender is still busy.
    expect(await uploadCover(Buffer.alloc(limit * 8))).toMatchObject({ errorMessage: '文件过大' })
  })
})

describe('a video', () => {
  // The pattern repeats after 251 bytes, which does not divide the size of a part. Parts put
  // together in the wrong order would therefore change the MD5 of the whole.
  const content = Buffer.from(Array.from({ length: 2_500_000 }, (_, index) => (index * 7) % 251))
  const partSize = 1024 * 1024
  const grantFor = async (params: object) =>
    (await gateway.call(`${specimen}createUploadVideo`, { session, ...params })) as {
      data: { videoId: string; uploadAuth: string; uploadAddress: string }
      errorMessage?: string
    }

  it('arrives in parts of any order and can be sought in', async () => {
    const { data } = await grantFor({ uid: 1001, filename: 'CLIP.MP4', size: content.length })
    const headers = { Authorization: data.uploadAuth }
    // Parts count from 1, and subarray stops at the end of the content: part 3 covers bytes
    // 2,097,152 to 2,499,999, which is 402,848 bytes. Part 4 would start behind the end and is
    // empty.
    const put = (number: number, body = content.subarray((number - 1) * partSize, number * partSize)) =>
      fetch(`${data.uploadAddress}/${number}`, { method: 'PUT', headers, body })
    const close = (frame?: Buffer) => {
      const form = new FormData()
      for (const [name, value] of Object.entries({
        duration: '12.5',
        width: '64',
        height: '48',
        tag: '新品',
      }))
        form.append(name, value)
      if (frame) form.append('frame', new Blob([new Uint8Array(frame)]))
      return fetch(data.uploadAddress, { method: 'POST', headers, body: form })
    }

    // The last part comes first, which has to be fine. After it come a part 2 of the wrong length,
    // a part that the video does not have, a part without authorization, and a close while parts 1
    // and 2 are still missing. None of these may spoil the upload, which is completed right
    // afterwards.
    expect((await put(3)).status).toBe(200)
    expect((await put(2, Buffer.alloc(10))).status).toBe(400)
    expect((await put(4)).status).toBe(404)
    expect((await fetch(`${data.uploadAddress}/1`, { method: 'PUT', body: 'x' })).status).toBe(403)
    expect((await close()).status).toBe(400)
    await Promise.all([put(1), put(2)])
    const frame = await picture(64, 48).jpeg().toBuffer()
    // Whoever hears nothing for long asks again.
    const answers = await Promise.all([close(frame), close(frame)])
    const [closed, again] = await Promise.all(answers.map((answer) => answer.json()))
    expect(closed).toMatchObject({ success: true })
    // The second of two simultaneous closes, and a third one later without a frame, get the same
    // answer as the first, so closing can be repeated without harm.
    expect([again, await (await close()).json()]).toEqual([closed, closed])

    const whole = await fetch(closed.data.url)
    expect(md5(await bytesOf(whole))).toBe(md5(content))
    expect(whole.headers.get('content-type')).toBe('video/mp4')
    // A range includes its last byte, while subarray excludes its end: 2000000-2000009 are ten
    // bytes, compared with the slice up to 2,000,010.
    const part = await fetch(closed.data.url, { headers: { Range: 'bytes=2000000-2000009' } })
    expect(part.status).toBe(206)
    expect(await bytesOf(part)).toEqual(content.subarray(2_000_000, 2_000_010))

    const { data: playing } = await gateway.call(`${specimen}getPlayInfo`, { session, videoId: data.videoId })
    expect(playing.playInfoList).toEqual([
      { format: 'mp4', playURL: closed.data.url, duration: 12.5, width: 64, height: 48 },
    ])
    // The content is a number pattern and no real video, so this picture has to come from the
    // frame that was sent on closing. It is 64 by 48 and gets cut to the 30 by 30 that are asked
    // for.
    const snapshot = '?x-oss-process=video/snapshot,t_0,f_jpg,m_fast,w_30,h_30'
    const small = await sharp(await bytesOf(await fetch(closed.data.url + snapshot))).metadata()
    expect([small.format, small.width, small.height]).toEqual(['jpeg', 30, 30])
    expect(uploadOf(data.videoId)).toMatchObject({ size: content.length, fields: { tag: '新品' } })
  })

  it('without a first frame shows the default cover', async () => {
    // No cover is recorded for this file, so findPicture falls back to the default one. The chain
    // holds a second question mark, at which readAddress splits just as at the first.
    const path = await upload('a.mp4', Buffer.from('any'))
    const chain =
      '?x-oss-process=video/snapshot,t_0,f_jpg,m_fast?x-oss-process=image/quality,q_80/resize,m_lfit,w_200'
    const cover = await sharp(await bytesOf(await get(path + chain))).metadata()
    expect([cover.format, cover.width]).toEqual(['jpeg', 200])
  })

  it('above the limit gets no grant', async () => {
    expect((await grantFor({ filename: 'a.mp4', size: limit + 1 })).errorMessage).toBe('文件不能超过4MB')
  })
})

describe('a picture', () => {
  let path: string
  /** 400 × 200 as it is seen: stored on its side, the left half red. */
  beforeAll(async () => {
    const red = await picture(200, 200).png().toBuffer()
    const upright = await picture(400, 200, '#33a')
      .composite([{ input: red, left: 0, top: 0 }])
      .png()
      .toBuffer()
    // Turning the upright picture by -90 degrees stores it as 200 by 400, and orientation 6 tells
    // viewers to turn it back. The red left half thus lies in the lower half of what is stored.
    path = await upload(
      'photo.JPG',
      await sharp(upright).rotate(-90).jpeg().withMetadata({ orientation: 6 }).toBuffer(),
    )
  })

  // The sizes follow the picture as it is seen, 400 by 200, and nothing is enlarged: filling 800
  // by 800 gives the largest square, 200 by 200. A crop keeps what lies inside: from -50 with a
  // width of 150 leaves 100, and from 380 with a width of 100 leaves 20 by 50, which a width of 10
  // turns into 10 by 25. An unknown style changes nothing, so sharp reports the stored 200 by 400.
  // Steps apply in order: !jpg_200 and then w_100 end at 100 by 50.
  it.each([
    ['!jpg_200', 'jpeg', 200, 100],
    ['!jpg_1k', 'jpeg', 400, 200],
    ['!unknown', 'jpeg', 200, 400],
    ['@120h_120w_2e', 'jpeg', 120, 120],
    ['?x-oss-process=image/resize,w_240', 'jpeg', 240, 120],
    ['?x-oss-process=image/format,png/resize,m_lfit,h_50', 'png', 100, 50],
    ['?x-oss-process=image/resize,m_fill,w_100,h_100/format,jpg', 'jpeg', 100, 100],
    ['?x-oss-process=image/resize,m_fill,w_800,h_800/format,jpg', 'jpeg', 200, 200],
    ['?x-oss-process=image/quality,q_80/resize,m_lfit,w_750', 'jpeg', 400, 200],
    ['?x-oss-process=image/crop,x_-50,y_-50,w_150,h_150', 'jpeg', 100, 100],
    ['?x-oss-process=image/crop,x_380,y_0,w_100,h_50/resize,w_10', 'jpeg', 10, 25],
    ['?x-oss-process=image/watermark,text_x/resize,w_100', 'jpeg', 100, 50],
    ['!jpg_200?x-oss-process=image/resize,w_100&t=1', 'jpeg', 100, 50],
  ])('with %s', async (suffix, format, width, height) => {
    const response = await get(path + suffix)
    expect(response.status).toBe(200)
    const found = await sharp(await bytesOf(response)).metadata()
    expect([found.format, found.width, found.height]).toEqual([format, width, height])
    expect(response.headers.get('content-type')).toBe(`image/${format}`)
  })

  it('is cropped as it is seen, not as it is stored', async () => {
    // As seen, columns 10 to 110 lie in the red left half. In the stored picture, rows 150 to 200
    // belong to the blue upper half, so cropping before turning would make blue dominant and fail
    // the test.
    const crop = await get(`${path}?x-oss-process=image/crop,x_10,y_150,w_100,h_50/format,png`)
    const { dominant } = await sharp(await bytesOf(crop)).stats()
    expect(dominant.r).toBeGreaterThan(dominant.b)
  })

  it('keeps moving when it is made smaller', async () => {
    const frames = await Promise.all(
      ['#f00', '#0f0'].map((background) => picture(60, 40, background).png().toBuffer()),
    )
    const moving = await sharp(frames, { join: { animated: true } })
      .gif()
      .toBuffer()
    const small = await get(`${await upload('a.gif', moving)}?x-oss-process=image/resize,w_30`)
    // Without the animated option sharp would read the first frame alone. With it the frames are
    // stacked, so the height of one frame is in pageHeight: 60 by 40 becomes 30 by 20.
    const found = await sharp(await bytesOf(small), { animated: true }).metadata()
    expect([found.pages, found.width, found.pageHeight]).toEqual([2, 30, 20])
  })

  it('that cannot be read, and one that is not there, are not found', async () => {
    // The file itself is stored under its name, but no picture can be made of it. Among the other
    // addresses, %ff cannot be decoded as UTF-8, and %2f keeps the dots from being resolved by the
    // URL parser, so they reach the gateway, where a key part that starts with a dot is refused.
    const broken = await upload('broken.png', Buffer.from('no picture'))
    for (const address of [
      `${broken}!jpg_200`,
      'oss/none.png!jpg_200',
      'oss/none.png',
      `${broken}?%ff`,
      'oss/..%2f..%2fgateway.sqlite',
    ]) {
      expect((await get(address)).status).toBe(404)
    }
  })

  it('in an old form is read when its size is real, and otherwise ends nothing', async () => {
    // Builds a bitmap with the short header: 14 bytes for the file and 12 for the picture, so the
    // pixels start at 26. Width and height are 16-bit numbers at 18 and 20. Behind them there are
    // 48 bytes of pixels, just enough for 4 by 4 at 3 bytes each.
    const bitmap = (width: number, height: number) => {
      const head = Buffer.alloc(26)
      head.write('BM')
      for (const [value, offset] of [
        [26, 10],
        [12, 14],
      ])
        head.writeUInt32LE(value, offset)
      for (const [value, offset] of [
        [width, 18],
        [height, 20],
        [1, 22],
        [24, 24],
      ]) {
        head.writeUInt16LE(value, offset)
      }
      return Buffer.concat([head, Buffer.alloc(4 * 3 * 4, 200)])
    }
    const small = await get(`${await upload('small.bmp', bitmap(4, 4))}!jpg_200`)
    expect((await sharp(await bytesOf(small)).metadata()).width).toBe(4)
    // The header now claims almost 13 GB of pixels, while the same 48 bytes follow. That has to
    // end as a picture that is not found, and the gateway must still answer the next request.
    const huge = await upload('huge.bmp', bitmap(65535, 65535))
    expect((await get(`${huge}!jpg_200`)).status).toBe(404)
    expect((await get(`${path}!jpg_200`)).status).toBe(200)
  })

  it('with endless steps is refused at once', async () => {
    // The steps come to about 44,000 characters, far beyond both longestAddress and mostSteps in
    // the delivery.
    const steps = Array.from({ length: 4000 }, (_, step) => `resize,w_${1 + (step % 9)}`).join('/')
    expect((await get(`${path}?x-oss-process=image/${steps}`)).status).toBe(404)
  })

  // No test uploads these keys. The last two are asked for outside the two prefixes that the
  // delivery serves, and encodeURI is there for the Chinese name.
  it.each([
    'oss/app/material_face/10.jpg',
    'oss/app/format_icon/qol.png',
    'oss-origin/cover/306876_星空.png',
    'oss-origin/cover/tp_25.png',
    'common/img/stage-bg/stage-bg-07.jpg',
    'background/home_0010_8.jpg',
  ])('is there from the start: %s', async (key) => {
    const response = await get(encodeURI(key))
    expect((await sharp(await bytesOf(response)).metadata()).format).toBe(
      key.endsWith('png') ? 'png' : 'jpeg',
    )
  })
})

describe('a document', () => {
  it('shows its pages', async () => {
    const content = makePdf(['第一页', '第二页'])
    await upload('plan.pdf', content)
    const view = `oss/view/${md5(content)}`
    // The number of pages is recorded with the upload, and findPage relies on it: with 2 pages, 0
    // and 3 are turned down before anything is drawn.
    expect(uploadOf(md5(content))).toMatchObject({ pageTotal: 2 })

    const page = await sharp(await bytesOf(await get(`${view}/2.png`))).metadata()
    expect([page.format, page.width]).toEqual(['png', 1000])
    const small = await get(`${view}/2.png!jpg_1k`)
    expect(small.headers.get('content-type')).toBe('image/jpeg')
    for (const number of [0, 3]) expect((await get(`${view}/${number}.png`)).status).toBe(404)
  })

  // The broken PDF starts like a real one, so it gets past the check of its head and fails in the
  // worker. The office file lacks that mark. Without a recorded page total, page 1 is already
  // beyond the last.
  it.each([
    ['a broken PDF', 'a.pdf', '%PDF-1.4 broken'],
    ['an office file', 'a.docx', 'PK'],
  ])('%s has none', async (_case, name, text) => {
    const content = Buffer.from(text)
    await upload(name, content)
    expect((await get(`oss/view/${md5(content)}/1.png`)).status).toBe(404)
  })
})

describe('a file that was made to stop the gateway', () => {
  it.each([
    ['a JPEG with endless camera notes', makeEndlessJpeg],
    ['a WebP with endless camera notes', makeEndlessWebp],
  ])('%s is a picture like others', async (_case, make) => {
    // Not awaited yet on purpose: another picture has to be served while this one is being dealt
    // with, which shows that reading it does not block the gateway.
    const uploading = uploadCover(await make(), 'a.jpg', { isSaveToResource: '1' })
    expect((await get('oss/app/material_face/2.jpg!jpg_200')).status).toBe(200)
    const { data } = await uploading
    expect((await get(`oss/${data}!jpg_200`)).status).toBe(200)
  })

  // The PDFs claim more pages than isHeldBy accepts for their size. The other two really hold
  // 200,000 blocks and 1,000,001 entries, yet at about 2.6 and 2 million bytes they stay below the
  // upload limit, so it is the count that is turned down and not the file.
  it.each([
    ['a PDF', 'a.pdf', makeClaimingPdf(2_000_000_000)],
    ['a small PDF', 'a.pdf', makeClaimingPdf(5000)],
    ['page blocks', 'a.ol', Buffer.from('<page></page>'.repeat(200_000))],
    ['a page list', 'a.qol', Buffer.from(`{"pages":[${'0,'.repeat(1_000_000)}0]}`)],
  ])('%s with more pages than can be shows none', async (_case, name, content) => {
    await upload(name, content)
    const { data } = await gateway.call(`${specimen}getByETag`, { session, etag: md5(content) })
    // The upload itself succeeds and is recorded under its name. Only the page total is left out,
    // and the statistics then list no pages.
    expect(data).toMatchObject({ name })
    expect(data).not.toHaveProperty('pageTotal')
    const stats = await gateway.call(`${specimen.replace('specimen', 'stats')}get_stats`, {
      session,
      id: data.id,
    })
    expect(stats.data.innerPageStats.subKeyList).toEqual([])
  })

  it.each([
    ['endless fields', Array.from({ length: 60 }, (_, index) => [`field${index}`, 'x'])],
    ['an endless field', [['policy', 'x'.repeat(20_000)]]],
  ])('a form with %s is refused', async (_case, fields) => {
    const form = new FormData()
    for (const [name, value] of fields) form.append(name, value)
    const { status } = await get('oss/', { method: 'POST', body: form })
    expect([400, 413]).toContain(status)
  })
})

it('counts the forms of whoever is signed in apart from those of strangers at his address', async () => {
  const headers = { 'Content-Type': 'multipart/form-data; boundary=x', 'Content-Length': 1000 }
  // These requests send their headers and promise 1000 bytes that never come, so they stay under
  // way and use up what one sender may have at a time.
  const silent = Array.from({ length: 50 }, () => {
    const form = request(new URL('oss/', gateway.address), { method: 'POST', headers })
    // Destroying an unfinished request raises an error on it, which would end the test run if
    // nobody listened.
    form.on('error', () => {}).flushHeaders()
    return form
  })
  const send = async (path: string) => (await get(path, { method: 'POST', body: new FormData() })).status
  try {
    // The silent requests arrive in their own time, so this asks again until the limit is reached.
    // A made-up session must then count as a stranger too, while the real one still gets its
    // upload through.
    await vi.waitFor(async () => expect(await send('oss/')).toBe(429))
    expect(await send('oss/?session=made-up')).toBe(429)
    expect(await (await get(await upload('office.txt', Buffer.from('office')))).text()).toBe('office')
  } finally {
    // Closes the silent requests even when an expectation fails, or they would stay open during
    // the tests that follow.
    for (const form of silent) form.destroy()
  }
})

// The type follows from the extension and not from the content, so a script named a.jpg goes out
// as a picture, and nosniff keeps the browser from judging for itself. The name a.constructor is
// there because plain objects inherit a property called that, which a careless lookup would take
// for a known type.
describe('what runs nowhere', () => {
  it.each([
    ['a.svg', '<svg xmlns="http://www.w3.org/2000/svg"><script>alert(1)</script></svg>', 'image/svg+xml'],
    ['a.html', '<script>alert(1)</script>', 'text/html; charset=utf-8'],
    ['a.js', 'alert(1)', 'application/octet-stream'],
    ['a.constructor', 'x', 'application/octet-stream'],
    ['a.jpg', '<script>alert(1)</script>', 'image/jpeg'],
  ])('%s', async (name, text, type) => {
    const { headers } = await get(await upload(name, Buffer.from(text)))
    expect(headers.get('content-type')).toBe(type)
    expect(headers.get('x-content-type-options')).toBe('nosniff')
    if (/svg|html/.test(type)) expect(headers.get('content-security-policy')).toContain('sandbox;')
  })
})

// Needs an earlier test to have stored something under material, such as the cover with that
// folder. The restart clears what is unfinished and has to leave the stored objects in place.
it('starts with an empty folder for what is on its way', async () => {
  await gateway.restart()
  expect(existsSync(join(gateway.dataFolder, 'files/objects/material'))).toBe(true)
  expect(readdirSync(join(gateway.dataFolder, 'files/incoming'))).toEqual([])
})
