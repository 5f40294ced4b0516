import { showModal, showToast } from '../feedback'
import { readFile, saveFile } from '../files'
import { canChooseFiles, chooseFiles } from './chooseFiles'
import { saveToDevice } from './saveToDevice'

export interface GalleryChoice {
  isMultiple: boolean
  max?: number
  filter?: 'image' | 'video' | 'none'
}

/** What a person who leaves the gallery is reported as. */
const CANCELLED = { code: 12, message: '用户取消' }

export const limitText = (max: number) => `最多选择${max}个图片`

/** Resolves with the addresses of the copies that the app keeps. Rejects with a record of `code` and `message`. */
export async function pickFromGallery({ isMultiple, max, filter }: GalleryChoice): Promise<string[]> {
  if (!canChooseFiles()) {
    const { confirm } = await showModal({
      title: '相册',
      content: '请选择文件',
      confirmText: '打开相册',
      cancelText: '取消',
    })
    if (!confirm) throw CANCELLED
  }
  const accept = filter && filter !== 'none' ? `${filter}/*` : undefined
  const files = await chooseFiles({ accept, isMultiple })
  if (files.length === 0) throw CANCELLED
  if (max && files.length > max) showToast(limitText(max))
  return Promise.all(files.slice(0, max || undefined).map((file) => saveFile(file)))
}

export async function saveToGallery(path: string): Promise<void> {
  saveToDevice(await readFile(path))
}
