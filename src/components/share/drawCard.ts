import { readFile } from '@/phone/files'
import { loadPicture } from '@/phone/pictures'
import { drawQrcode } from '../qrcode/drawQrcode'

/** In design pixels, like all lengths here. */
export const CARD = { width: 600, height: 848.5 }

/** Pixels of the picture to a design pixel: the code has to be read from the album, too. */
const SCALE = 2
const CODE = 150
const CORNER_COLOR = '#ff6666'
const CAPTION = '长按或扫一扫'

/** Draws a cover, which lies on the phone, with the code of a link in its lower right corner. */
export async function drawCard(canvas: HTMLCanvasElement, cover: string, link: string): Promise<void> {
  const [picture, code] = await Promise.all([
    readFile(cover).then(loadPicture),
    drawQrcode(link, CODE * SCALE, CORNER_COLOR, '#ffffff', 'L'),
  ])
  canvas.width = CARD.width * SCALE
  canvas.height = CARD.height * SCALE
  const context = canvas.getContext('2d')!
  context.scale(SCALE, SCALE)
  // A low cover leaves room below it.
  context.fillStyle = '#ffffff'
  context.fillRect(0, 0, CARD.width, CARD.height)
  const height = (picture.naturalHeight * CARD.width) / picture.naturalWidth
  context.drawImage(picture, 0, 0, CARD.width, height)
  context.fillRect(410, 618.5, 170, 210)
  context.fillStyle = '#777777'
  // 12 pixels on a screen 375 wide.
  context.font = '24px sans-serif'
  context.fillText(CAPTION, 420, 808.5)
  context.drawImage(code, 420, 628.5, CODE, CODE)
}
