// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { type Registries, registries } from '@/framework/registries'
import { showToast } from '@/phone/feedback'
import { pickFromGallery } from '@/phone/media/gallery'
import { uploadForm } from '@/phone/uploader'
import { Native } from './Native'

vi.mock('@/phone/feedback')
vi.mock('@/phone/media/gallery')
vi.mock('@/phone/uploader')
// Everything but readFile stays real. The stub answers an empty File that carries the whole path
// as its name, and answerUploads tells the uploads apart by that name.
vi.mock('@/phone/files', async (original) => ({
  ...(await original<object>()),
  readFile: async (path: string) => new File([], path),
}))

const native = new Native()
const upload = vi.fn()

beforeEach(() => {
  vi.clearAllMocks()
  // ossUrl ends in a slash because Native puts it straight before the stored key. zipImage hands
  // the path back unchanged, so no picture is really compressed.
  Object.assign(registries, {
    config: { url: { uploadService: 'http://upload', ossUrl: 'http://oss/' } },
    context: { session: () => 'token' },
    request: { checkResponse: async (text: string) => JSON.parse(text) },
    util: { file: { upload, zipImage: async (path: string) => path } },
  } as unknown as Registries)
})

/** The gateway stores every file but those whose name begins with "bad". */
function answerUploads() {
  vi.mocked(uploadForm).mockImplementation(async ({ fields }) => {
    const { name } = fields.file as File
    // Two ways to fail: "broken" rejects the request, while "refused" gets a regular answer with
    // success false. Both must end in errorFiles.
    if (name === 'broken') throw new Error()
    return JSON.stringify(name === 'refused' ? { success: false } : { success: true, data: name })
  })
}

it('upload: a refused file counts as failed, and only a batch without any success rejects', async () => {
  answerUploads()
  const process = vi.fn()
  // The uploads run side by side, so the order of the failures is left open.
  expect(await native.upload(['a.png', 'refused', 'broken'], process)).toEqual({
    files: ['http://oss/a.png'],
    errorFiles: expect.arrayContaining(['refused', 'broken']),
    relation: [{ local: 'a.png', remote: 'http://oss/a.png' }],
  })
  // The numbers depend on how many uploads have failed by then: with none it is 4 of 6, with both
  // 2 of 2.
  expect(process).toHaveBeenCalledWith(expect.any(Number), expect.any(Number), 'http://oss/a.png', 'upload')
  await expect(native.upload(['refused', 'broken'])).rejects.toEqual({
    errorFiles: expect.arrayContaining(['refused', 'broken']),
  })
  // An empty list gives plain undefined rather than a promise, hence no await.
  expect(native.upload([])).toBeUndefined()
})

// More than one picture may be chosen once min exceeds 1 or a max is given, so [1] alone still
// asks for a single one.
it.each([
  ['nothing said', [], ['a'], false],
  ['one wanted', [1], ['a'], false],
  ['enough', [2, 9], ['a', 'b'], true],
])('openGallery: %s', async (_case, args, picked, isMultiple) => {
  vi.mocked(pickFromGallery).mockResolvedValue(picked)
  expect(await native.openGallery(...args)).toEqual(picked)
  expect(vi.mocked(pickFromGallery).mock.calls[0][0].isMultiple).toBe(isMultiple)
})

it('openGallery: too few pictures are told and reject', async () => {
  vi.mocked(pickFromGallery).mockResolvedValue(['a'])
  // One picture is less than the minimum of 2. The rejection carries no value, since the toast has
  // already told the person.
  await expect(native.openGallery(2, 9)).rejects.toBeUndefined()
  expect(showToast).toHaveBeenCalledWith('最少选择2张图片')
})

it('photoPick: sends the files before the first unknown one', async () => {
  vi.mocked(pickFromGallery).mockResolvedValue([
    'file:///_doc/1.mp4',
    'file:///_doc/2.txt',
    'file:///_doc/3.png',
  ])
  upload.mockResolvedValue({ success: true, data: 'key.mp4' })
  const picked = await native.photoPick(null, true, 9, 'http://upload?session=token')
  expect(picked).toEqual({ local: 'file:///_doc/1.mp4', remote: 'http://oss/key.mp4' })
  // The text file at index 1 cuts the list there, so the PNG behind it is not sent although its
  // format is accepted.
  expect(upload).toHaveBeenCalledOnce()
  expect(showToast).toHaveBeenCalledWith('不支持的格式文件')
})
