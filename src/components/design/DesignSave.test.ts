// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { materialA4, materialFull } from '@/design/sizes'
import type { Material } from '@/framework/records'
import { DesignSave } from './DesignSave'

const { EXTRACT_MOBILE, VIEW_3D, VIEW_FULL_SCREEN } = MaterialConstants.Attribute
const [asksMobile, is3d, isFull] = [EXTRACT_MOBILE, VIEW_3D, VIEW_FULL_SCREEN].map((flag) => flag.value())
const cover = 'http://a.cn/1.jpg'
const etag = 'former'

/**
 * Plays the record on the server: reads hand out copies, so a change of the edit reaches it
 * through update or editScope alone.
 */
let stored: Partial<Material>
const material = {
  getById: vi.fn(async () => ({ ...stored })),
  getByEtag: vi.fn(async () => ({ ...stored })),
  uploadOl: vi.fn(async () => 7),
  update: vi.fn(async (_id: number, { attribute = stored.attribute }: Partial<Material>) => {
    // A save that sends the cover alone names no attribute, and the default then keeps the stored
    // word.
    stored.attribute = attribute
  }),
  editScope: vi.fn(async (_id: number, scope: number, attribute: number) => {
    Object.assign(stored, { scope, attribute })
  }),
}
const toast = vi.fn()

beforeEach(() => {
  vi.clearAllMocks()
  stored = { id: 7, etag, cover, scope: 2, attribute: asksMobile + is3d, iPermissions: { editContent: true } }
})

function save(edit: object, size: typeof materialA4) {
  const app = {
    const: { material: MaterialConstants },
    errorText: String,
    service: { material, userGroup: { requireGroup: async () => {} } },
    util: { ui: { toast }, upload: {} },
  } as unknown as ConstructorParameters<typeof DesignSave>[0]
  const design = { getLocalImages: () => [], replaceLocalImageToRemote: () => {}, write: () => '{}' }
  const options = { size, makeFace: async () => cover, keepDraft: () => {} }
  return new DesignSave(app).save(design, edit, options)
}

it.each([
  ['keeps what readers are asked for, and the view', materialFull, asksMobile + is3d],
  ['changes the bit of the size alone', materialA4, asksMobile],
])('%s', async (_case, size, attribute) => {
  // The size is compared with this word from the opening, before the present one is fetched. For
  // materialFull they agree, so the stored word isn't touched; for materialA4 the size is changed
  // in the word stored now, and asksMobile + isFull becomes asksMobile.
  const opened = { id: 7, etag, cover, attribute: isFull }
  if (size === materialA4) stored.attribute = asksMobile + isFull
  // A failed save resolves with undefined instead of rejecting, and in the first case an untouched
  // record would pass the next check too.
  expect(await save(opened, size)).toBeDefined()
  expect(stored).toMatchObject({ scope: 2, attribute })
})

it('opens an album to nobody whose first save had arrived, and which was closed since', async () => {
  Object.assign(stored, { etag: 'sent', name: 'sent.ol', scope: 4, attribute: 0 })
  // There is no id, so the file is looked for by its etag, and id 7 is taken over once the name
  // agrees as well. The scope becomes max(4, 1) = 4, and the attribute 0 gets the flag of the
  // size.
  await save({ cover, sending: { name: 'sent.ol', etag: 'sent' } }, materialFull)
  expect(stored).toMatchObject({ scope: 4, attribute: isFull })
})

it('writes nothing for somebody who has lost the right to it', async () => {
  // The permission is read again before the cover or the file is sent.
  stored.iPermissions = {}
  expect(await save({ id: 7, etag }, materialFull)).toBeUndefined()
  expect(toast).toHaveBeenCalledWith('你没有权限修改该样册')
  expect(material.uploadOl).not.toHaveBeenCalled()
})
