import { readDataUrl } from './files'

export interface Compression {
  /** From 0 to 1. */
  quality: number
  /** Without one the picture keeps its format. */
  type?: 'image/jpeg'
  /** In pixels; the height follows. Without one the size stays. */
  width?: number
}

/** A picture that can be drawn onto a canvas. Rejects when the browser can't read it. */
export async function loadPicture(content: Blob): Promise<HTMLImageElement> {
  const picture = new Image()
  const isSvg = content.type.includes('svg')
  const url = isSvg ? await readDataUrl(content) : URL.createObjectURL(content)
  picture.src = url
  try {
    await picture.decode()
  } catch {
    throw new Error('图片无法读取')
  } finally {
    if (!isSvg) URL.revokeObjectURL(url)
  }
  return picture
}

export function encodeCanvas(canvas: HTMLCanvasElement, type = 'image/png', quality?: number): Promise<Blob> {
  return new Promise((resolve, reject) => {
    canvas.toBlob((blob) => (blob ? resolve(blob) : reject(new Error('图片无法保存'))), type, quality)
  })
}

/** What a picture or video shows at the moment, in a file of its own. */
export function encodePicture(
  source: CanvasImageSource,
  width: number,
  height: number,
  type?: string,
  quality?: number,
): Promise<Blob> {
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width, height })
  canvas.getContext('2d')!.drawImage(source, 0, 0, width, height)
  return encodeCanvas(canvas, type, quality)
}

/** The second byte of the "VP8X" chunk's flags says that a WebP picture moves. */
async function isMoving(content: Blob): Promise<boolean> {
  const head = new Uint8Array(await content.slice(0, 21).arrayBuffer())
  return String.fromCharCode(...head.slice(12, 16)) === 'VP8X' && (head[20] & 2) !== 0
}

/**
 * A smaller copy. Without a `type`, what would lose by it comes back as it is: formats that the browser
 * can't write or that have no quality to give up, and moving pictures.
 */
export async function compressPicture(content: Blob, compression: Compression): Promise<Blob> {
  const { quality, type = content.type } = compression
  const isSameFormat = !compression.type
  if (isSameFormat && type !== 'image/jpeg' && (type !== 'image/webp' || (await isMoving(content)))) {
    return content
  }
  const picture = await loadPicture(content)
  const canvas = document.createElement('canvas')
  canvas.width = compression.width ?? picture.naturalWidth
  canvas.height = Math.round((picture.naturalHeight * canvas.width) / picture.naturalWidth)
  const context = canvas.getContext('2d')!
  if (type === 'image/jpeg') {
    context.fillStyle = '#fff'
    context.fillRect(0, 0, canvas.width, canvas.height)
  }
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const copy = await encodeCanvas(canvas, type, quality)
  const isBetter = copy.type === type && copy.size < content.size
  return isSameFormat && !isBetter ? content : copy
}
