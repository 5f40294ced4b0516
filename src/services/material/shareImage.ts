/**
 * Draws a share card on a canvas and returns it as a PNG data address. Both pictures are loaded
 * before any drawing starts, so if either fails, the whole call rejects. Then the layers go on
 * from back to front: the white card, the cover, the lines of text and the code.
 */
const CARD = { width: 630, height: 940 }
const COVER = { x: 35, y: 35, width: 560, height: 340 }
const CORNER = 10
const CODE = { x: 215, y: 510, width: 200 }

async function load(address: string): Promise<HTMLImageElement> {
  const picture = new Image()
  // Without a CORS request, a picture from another origin would taint the canvas and toDataURL
  // would throw.
  picture.crossOrigin = '*'
  picture.src = address
  await picture.decode()
  return picture
}

/** A card with a material's cover, its name and a code, as a PNG data address. */
export async function drawShareImage(
  name: string | undefined,
  coverAddress: string,
  codeAddress: string,
): Promise<string> {
  const [cover, qrcode] = await Promise.all([load(coverAddress), load(codeAddress)])
  const canvas = Object.assign(document.createElement('canvas'), CARD)
  const context = canvas.getContext('2d')!
  const fillBox = (x: number, y: number, width: number, height: number) => {
    context.beginPath()
    context.roundRect(x, y, width, height, CORNER)
    context.fill()
  }
  context.fillStyle = '#fff'
  fillBox(0, 0, CARD.width, CARD.height)

  const fit = Math.min(cover.naturalWidth / COVER.width, cover.naturalHeight / COVER.height)
  // A cover of 1120 by 1020 gives a fit of 2, a scale of 0.53 and shifts of 0 and -85. The pattern
  // is laid out from the canvas corner, not from the corner of the box.
  const scale = 1 / fit + 0.03
  const pattern = context.createPattern(cover, 'no-repeat')!
  const [left, top] = [cover.naturalWidth / fit - COVER.width, cover.naturalHeight / fit - COVER.height]
  pattern.setTransform(new DOMMatrix([scale, 0, 0, scale, -left / 2, -top / 2]))
  context.fillStyle = pattern
  fillBox(COVER.x, COVER.y, COVER.width, COVER.height)

  const write = (text: string, font: string, color: string, baseline: number) => {
    Object.assign(context, { font, fillStyle: color })
    context.fillText(text, (CARD.width - context.measureText(text).width) / 2, baseline)
  }
  if (name) write(name, '28px Arial', '#333', 450)
  write('扫一扫获取样册', '24px Arial', '#9c9d9f', 780)
  const { x, y, width } = CODE
  context.drawImage(qrcode, x, y, width, (qrcode.naturalHeight * width) / qrcode.naturalWidth)
  return canvas.toDataURL('image/png')
}
