/*
 * Draws a designed page on a canvas and answers it as a JPEG. The ground comes first, then the
 * parts in their order, so later ones cover earlier ones. Measures are those of a page 420 wide;
 * `scale` enlarges everything, so 1.5 turns a height of 594 into 630 by 891 pixels.
 */
import { canvas, chineseFont } from '../../files/canvas.mjs'
import { breakLines } from '../documents'
import type { Page, Part } from '../designedPages'

const width = 420

/** Draws a page as the app shows it, as far as the pages of the themes need it. `drawingOf` answers the SVG at an address. */
export async function drawPage(
  { ground, parts }: Page,
  height: number,
  scale: number,
  drawingOf: (address: string) => string,
): Promise<Buffer> {
  const picture = canvas.createCanvas(width * scale, height * scale)
  const context = picture.getContext('2d')
  context.scale(scale, scale)

  const number = (value: unknown) => Number(value ?? 0)
  const placeOf = ({ style }: Part) =>
    [style.left, style.top, style.width, style.height].map(number) as [number, number, number, number]

  /** As `background-size: cover` does, from the middle. */
  const cover = async (address: string, [x, y, wide, high]: [number, number, number, number]) => {
    const image = await canvas.loadImage(Buffer.from(drawingOf(address)))
    // Pixels of the image per unit of the page, the smaller ratio, so that no edge stays empty. An
    // image of 800 by 600 in a place of 400 by 400 gives 1.5: a piece of 600 by 600 is cut out,
    // starting 100 from the left.
    const part = Math.min(image.width / wide, image.height / high)
    const [left, top] = [(image.width - wide * part) / 2, (image.height - high * part) / 2]
    context.drawImage(image, left, top, wide * part, high * part, x, y, wide, high)
  }

  const print = ({ text = '', style, font = {} }: Part) => {
    const [size, line] = [number(font.fontSize), number(font.lineHeight)]
    const [x, y, wide] = [style.left, style.top, style.width].map(number)
    context.font = `${font.fontWeight ?? 'normal'} ${size}px ${chineseFont}`
    context.fillStyle = String(font.color)
    context.letterSpacing = String(font.letterSpacing ?? '0px')
    context.textAlign = (font.textAlign ?? 'left') as 'left'
    context.textBaseline = 'middle'
    // The canvas aligns text around a point, not in a box, so the point moves to the left edge,
    // middle or right edge of the box.
    const start = { left: x, center: x + wide / 2, right: x + wide }[String(font.textAlign ?? 'left')]!
    text
      .split('<br>')
      .flatMap((line) => breakLines(line, (part) => context.measureText(part).width <= wide))
      .forEach((words, row) => context.fillText(words, start, y + line * (row + 0.5)))
  }

  context.fillStyle = String(ground.backgroundColor ?? '#ffffff')
  context.fillRect(0, 0, width, height)
  if (ground.backgroundImage) await cover(String(ground.backgroundImage), [0, 0, width, height])
  for (const part of parts) {
    const place = placeOf(part)
    // Clipping and opacity would otherwise carry over to the parts that follow.
    context.save()
    context.globalAlpha = number(part.font?.opacity ?? part.style.opacity ?? 1)
    if (part.type === 'text') print(part)
    else {
      context.beginPath()
      context.roundRect(...place, number(part.style.borderRadius))
      context.clip()
      if (part.type === 'image') await cover(part.src!, place)
      else {
        context.fillStyle = String(part.style.backgroundColor)
        context.fillRect(...place)
      }
    }
    context.restore()
  }
  return picture.encode('jpeg', 88)
}
