import { drawableUrl, readFile } from './files'
import { encodePicture, loadPicture } from './pictures'

/** Sharp enough for half the width of a phone. */
const WIDTH = 480

/** By local address. An address is never given to another picture. */
const copies = new Map<string, Promise<string>>()
let latest: Promise<unknown> = Promise.resolve()

/**
 * The address of a small copy of a local picture; a small one, and anything but a picture, is drawn as it is.
 * Copies are made one after the other, since each needs the photo in its full size for a moment.
 */
export function smallDrawable(address: string): Promise<string> {
  const present = copies.get(address)
  if (present) return present
  const copy = latest.then(() => makeCopy(address))
  latest = copy.catch(() => copies.delete(address))
  copies.set(address, copy)
  return copy
}

async function makeCopy(address: string): Promise<string> {
  const file = await readFile(address)
  if (!/^image\/(jpeg|png|webp|bmp)$/.test(file.type)) return drawableUrl(address)
  const picture = await loadPicture(file)
  const { naturalWidth, naturalHeight } = picture
  if (naturalWidth <= WIDTH) return drawableUrl(address)
  const height = Math.round((naturalHeight * WIDTH) / naturalWidth)
  const type = file.type === 'image/jpeg' ? 'image/jpeg' : 'image/png'
  return URL.createObjectURL(await encodePicture(picture, WIDTH, height, type, 0.8))
}
