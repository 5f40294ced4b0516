/*
 * Checks what an Uploads instance sends again after a failure, and which failures stop the other
 * files. The picture and video code runs for real; replaced are the reading of files and video
 * facts, the gateway in registries, and both ways out, transfer and uploadForm. Both end in
 * receive, which throws what broken holds for a name or else adds the name to sent. All of this
 * state is shared, so beforeEach empties it.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { registries } from '@/framework/registries'
import { HttpFailure } from '@/phone/http'
import { Uploads } from './Uploads'

/** What reached the other side. Anything in `broken` doesn't. */
const sent: string[] = []
/** The groups that the files were meant for. */
const groups = new Set<string | undefined>()
const broken = new Map<string, HttpFailure>()
const isOffline = new HttpFailure('abort', 'abort')

function receive(name: string): void {
  const failure = broken.get(name)
  if (failure) throw failure
  sent.push(name)
}

vi.mock('@/phone/files', async (load) => ({
  ...(await load<object>()),
  // At 1 MiB a part, 2.5 MiB make three parts, so a video sends v1/1, v1/2 and v1/3 before its
  // closing form goes to v1.
  readFile: async (path: string) => new File(['x'.repeat(2.5 * 1_048_576)], path.split('/').pop()!),
}))
vi.mock('@/phone/videoFacts', () => ({ readVideoFacts: async () => undefined }))
vi.mock('@/phone/transfer', () => ({
  transfer: async ({ url }: { url: string }) => receive(url),
}))
vi.mock('@/phone/uploader', async (load) => ({
  ...(await load<object>()),
  async uploadForm({ url, fields }: { url: string; fields: { file?: File; ownerGid?: string } }) {
    groups.add(fields.ownerGid)
    receive(fields.file?.name ?? url)
    return JSON.stringify({ success: true, data: fields.file?.name ?? {} })
  },
}))

let grants = 0

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  sent.length = grants = 0
  broken.clear()
  groups.clear()
  Object.assign(registries, {
    config: { url: { uploadService: '', ossUrl: 'https://oss/' } },
    context: { session: () => 's', userId: () => 7, getCurrentGroupId: () => 1 },
    util: { file: { isVideoFile: () => true } },
    request: {
      checkResponse: async (outcome: unknown) => {
        // A failed transport arrives here as the record from parseErrorResult, an answer as text.
        // Throwing the record unchanged lets hasNoAnswer read its errorName.
        if (typeof outcome !== 'string') throw outcome
        return JSON.parse(outcome)
      },
      parseErrorResult: (_url: string, _answer: unknown, kind: string) => ({ errorName: kind }),
      // Each grant takes the next number, so a v2 shows that a second upload was begun.
      materialApi: async () => ({ success: true, data: { videoId: `v${++grants}`, uploadAddress: `v${grants}` } }),
    },
  }) // prettier-ignore
  return () => void vi.useRealTimers()
})

/** Lets no pause between two attempts take time. */
async function settled<T>(upload: Promise<T>): Promise<T> {
  let isOver = false
  const end = () => void (isOver = true)
  upload.then(end, end)
  while (!isOver) {
    await vi.runAllTimersAsync()
    // setImmediate is not faked, so this gives a real turn to work that waits on no timer, such as
    // the dynamic imports.
    await new Promise((resolve) => setImmediate(resolve))
  }
  return upload
}

it('answers addresses in order, and after a failure sends only the rest', async () => {
  const uploads = new Uploads()
  const pictures = ['file:///_doc/a.png', 'https://oss/old.png', 'file:///_doc/b.png', 'file:///_doc/a.png']
  broken.set('b.png', isOffline)
  await expect(settled(uploads.pictures(pictures))).rejects.toEqual({ errorName: 'abort' })
  broken.clear()
  const onProgress = vi.fn()
  expect(await settled(uploads.pictures(pictures, onProgress))).toEqual([
    'https://oss/a.png',
    'https://oss/old.png',
    'https://oss/b.png',
    'https://oss/a.png',
  ])
  expect(sent).toEqual(['a.png', 'b.png'])
  expect(onProgress).toHaveBeenCalledWith('file:///_doc/a.png', 100)
})

it('sends all files to the group in which the first was sent', async () => {
  const uploads = new Uploads()
  await settled(uploads.pictures(['file:///_doc/a.png']))
  Object.assign(registries.context, { getCurrentGroupId: () => 2 })
  await settled(uploads.videos(['file:///_doc/clip.mp4']))
  expect([...groups]).toEqual(['1'])
})

it('sends the others after a refusal, and calls nothing sent that was refused', async () => {
  const pictures = ['a', 'b', 'c', 'd', 'e'].map((name) => `file:///_doc/${name}.png`)
  // An "error" counts as an answer, unlike "abort", so the rest go on. Five files are more than
  // the three sent at a time, so some start only after others have ended.
  broken.set('a.png', new HttpFailure('error', 'Forbidden'))
  const ended: string[] = []
  const onProgress = (address: string, percent: number) => void (percent === 100 && ended.push(address))
  await expect(settled(new Uploads().pictures(pictures, onProgress))).rejects.toEqual({ errorName: 'error' })
  expect(ended).toEqual(pictures.slice(1))
})

// An abort keeps the grant and the set of arrived parts. In the first case the second try sends
// part 3 and the closing form, in the second the closing form alone; sent reads the same for both.
it.each([
  ['goes on in the middle of a video', 'v1/3', ['v1/1', 'v1/2', 'v1/3', 'v1'], 'v1'],
  ['makes no second video when only the last answer was lost', 'v1', ['v1/1', 'v1/2', 'v1/3', 'v1'], 'v1'],
])('%s', async (_case, lost, expected, videoId) => {
  const uploads = new Uploads()
  const video = ['file:///_doc/clip.mp4']
  broken.set(lost, isOffline)
  await expect(settled(uploads.videos(video))).rejects.toEqual({ errorName: 'abort' })
  broken.clear()
  expect(await settled(uploads.videos(video))).toEqual([{ videoId }])
  expect(sent).toEqual(expected)
})

it('begins a video anew when the service takes no more of the interrupted upload', async () => {
  const uploads = new Uploads()
  const video = ['file:///_doc/clip.mp4']
  broken.set('v1/2', isOffline)
  await expect(settled(uploads.videos(video))).rejects.toBeDefined()
  // A refusal makes storeVideo drop the grant. Since v1 came from an earlier try, it asks for
  // another and starts over with v2 instead of rejecting.
  broken.set('v1/2', new HttpFailure('error', 'Forbidden'))
  expect(await settled(uploads.videos(video))).toEqual([{ videoId: 'v2' }])
})
