/*
 * Runs AliyunUploader against fakes: the form upload, the gallery and the file reading are mocked,
 * and the registries are filled anew before each test. The helper run starts an upload and
 * collects the callbacks until one ends it. The tests then compare that list, and what was asked
 * of the fakes, with what they expect.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { registries } from '@/framework/registries'
import { uploadForm } from '@/phone/uploader'
import { AliyunUploader } from './AliyunUploader'

/**
 * Mocks are moved above the imports, so the map they use has to be hoisted with them.
 */
const { files } = vi.hoisted(() => ({ files: new Map<string, File>() }))
vi.mock('@/phone/uploader', () => ({ uploadForm: vi.fn(async () => '') }))
vi.mock('@/phone/media/gallery', () => ({ pickFromGallery: async () => ['picked'] }))
// Keeps the rest of the module and replaces only the reading, which fails for a path that isn't in
// the map.
vi.mock('@/phone/files', async (load) => ({
  ...(await load<object>()),
  async readFile(path: string) {
    if (!files.has(path)) throw new Error('文件不存在')
    return files.get(path)
  },
}))

const policy = { host: 'https://store', policy: 'p', accessid: 'i', callback: 'c', signature: 's', dir: 'd/' }
const postJSON = vi.fn()
const materialApi = vi.fn()
const alert = vi.fn()

beforeEach(() => {
  vi.clearAllMocks()
  // Clearing the mocks forgets their calls, but one test below replaces this answer, so it is set
  // again.
  postJSON.mockResolvedValue({ success: true, data: policy })
  registries.config = { url: { uploadService: 'https://up' } } as unknown as typeof registries.config
  registries.context = { userId: () => 7 } as typeof registries.context
  registries.request = { postJSON, materialApi } as unknown as typeof registries.request
  registries.util = { ui: { alert } } as unknown as typeof registries.util
})

/** The calls of all callbacks until one of them ends the upload. */
function run(begin: (uploader: AliyunUploader) => unknown): Promise<[string, ...unknown[]][]> {
  // Settles only on onSuccess or error; an upload that calls neither lets the test time out.
  return new Promise((resolve) => {
    const calls: [string, ...unknown[]][] = []
    const note = (name: string, isEnd: boolean) => (...values: unknown[]) => {
      calls.push([name, ...values])
      if (isEnd) resolve(calls)
    } // prettier-ignore
    begin(
      new AliyunUploader().init({
        onStart: note('onStart', false),
        onSuccess: note('onSuccess', true),
        error: note('error', true),
      }),
    )
  })
}

it('sends a changed text as its UTF-8 bytes, under their MD5', async () => {
  const calls = await run((uploader) => uploader.uploadOl('你好', 'old'))
  const etag = '7eca689f0d3389d9dea66ae112e5cfd7'
  // Each of the two characters takes three bytes in UTF-8, hence 6. The second onStart comes
  // without a file.
  expect(calls.map(([name, value]) => [name, (value as File | undefined)?.size])).toEqual([
    ['onStart', 6],
    ['onStart', undefined],
    ['onSuccess', 6],
  ])
  expect(postJSON.mock.calls[0][1]).toMatchObject({ etag, size: 6, edit_etag: 'old' })
  const { fields } = vi.mocked(uploadForm).mock.calls[0][0]
  expect(fields).toMatchObject({ key: `d/${etag}.ol`, OSSAccessKeyId: 'i', success_action_status: 200 })
  // A form upload to OSS needs the file as its last field.
  expect(Object.keys(fields).at(-1)).toBe('file')
})

it('sends nothing that is unchanged', async () => {
  const file = new File(['abc'], 'Plan.PDF')
  files.set('plan', file)
  // The MD5 of "abc", which is the content of both the text and the file. Being equal to the old
  // etag, it leads straight to onSuccess, without onStart.
  const etag = '900150983cd24fb0d6963f7d28e17f72'
  expect(await run((uploader) => uploader.uploadOl('abc', etag))).toEqual([['onSuccess', undefined, etag]])
  expect(await run((uploader) => uploader.upload(null, 'plan', etag))).toEqual([['onSuccess', file, etag]])
  expect(postJSON).not.toHaveBeenCalled()
})

// A name without a dot counts as an extension as a whole, so "photo" is refused as PHOTO.
it.each([
  ['notes.txt', '不支持格式TXT文件'],
  ['photo', '不支持格式PHOTO文件'],
  ['a.webp', '不支持格式WEBP文件'],
])('refuses %s from the gallery', async (name, message) => {
  files.set('picked', new File(['a'], name))
  expect(await run((uploader) => uploader.upload())).toEqual([['error', { code: -1, message }]])
  expect(postJSON).not.toHaveBeenCalled()
})

// Each row spoils one step: the policy for a picture, materialApi for a video, whose extension may
// be in capitals, or the reading of the file.
it.each([
  ['a refused policy', 'a.png', () => postJSON.mockResolvedValue({ errorMessage: '不行' }), '不行'],
  ['a refused video', 'a.MP4', () => materialApi.mockRejectedValue({ errorMessage: '不行' }), '不行'],
  ['a missing file', undefined, () => {}, '文件不存在'],
])('reports %s', async (_case, name, prepare, message) => {
  // The map outlives each test, and a "path" left by an earlier row would keep the last one from
  // failing.
  files.clear()
  if (name) files.set('path', new File(['a'], name))
  prepare()
  const calls = await run((uploader) => uploader.upload(null, 'path'))
  // Only the last call is compared, since onStart may come before the error.
  expect(calls.at(-1)).toEqual(['error', { code: -1, message }])
})
