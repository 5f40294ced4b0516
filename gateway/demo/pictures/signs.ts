/*
 * Draws PNG icons for file formats on request, and a few fixed covers that are built once, as SVG
 * bytes, when the module loads. Both start from `svg`, which wraps the shapes in a document whose
 * units equal its size. The colour table also decides which formats there are, since the exported
 * list is made of its keys. An icon takes two passes through sharp: the label is rendered first,
 * as its width is needed to centre it on the sheet.
 */
import { join } from 'node:path'
import sharp from 'sharp'
import { pdfFolder } from '../../files/canvas.mjs'

/** By the group of programs that a format belongs to. */
const formatColours: Record<string, string> = {
  jpg: '#21cda3',
  pdf: '#ee4f4f',
  doc: '#3f7fe0',
  docx: '#3f7fe0',
  xls: '#2fa866',
  xlsx: '#2fa866',
  ppt: '#f27d4b',
  pptx: '#f27d4b',
  mp4: '#8a6be0',
  mov: '#8a6be0',
  ol: '#7cb0fa',
  qol: '#7cb0fa',
}

export const formats = Object.keys(formatColours)

const svg = (width: number, height: number, content: string) =>
  Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`,
  )

/** A sheet with a folded corner that says its format. */
export async function drawFormatIcon(format: string): Promise<Buffer> {
  // Expects one of `formats`; for another name there is no colour to put into the shapes.
  const colour = formatColours[format]
  const sheet = svg(
    200,
    200,
    `<path d="M48 12H124L164 52V172A16 16 0 0 1 148 188H48A16 16 0 0 1 32 172V28A16 16 0 0 1 48 12Z" fill="${colour}" fill-opacity="0.16"/>
    <path d="M124 12L164 52H136A12 12 0 0 1 124 40Z" fill="${colour}" fill-opacity="0.5"/>
    <path d="M56 58H100M56 80H140" stroke="${colour}" stroke-opacity="0.45" stroke-width="8" stroke-linecap="round"/>
    <rect x="14" y="104" width="172" height="62" rx="14" fill="${colour}"/>`,
  )
  // A font of our own, as the machine may have none.
  const { data, info } = await sharp({
    text: {
      text: `<span foreground="white">${format.toUpperCase()}</span>`,
      font: 'Liberation Sans Bold 34',
      fontfile: join(pdfFolder, 'standard_fonts/LiberationSans-Bold.ttf'),
      rgba: true,
    },
  })
    .png()
    .toBuffer({ resolveWithObject: true })
  // Rounded because sharp takes whole pixels only: a label 61 wide would belong at 69.5 and goes
  // to 70.
  const left = Math.round((200 - info.width) / 2)
  return sharp(sheet)
    .composite([{ input: data, left, top: 122 }])
    .png()
    .toBuffer()
}

/**
 * Background for both media covers. Its gradient id can repeat, as each cover is a separate
 * document.
 */
const dusk = `<linearGradient id="ground" x2="1" y2="1"><stop stop-color="#33456b"/><stop offset="1" stop-color="#1c2740"/></linearGradient>
  <rect width="100%" height="100%" fill="url(#ground)"/>`

export const videoCover = svg(
  750,
  422,
  `${dusk}
  <path d="M0 0H750V30H0ZM0 392H750V422H0Z" fill="#131b2e"/>
  <path d="M14 15H750M14 407H750" stroke="#52658f" stroke-width="14" stroke-dasharray="22 24"/>
  <circle cx="375" cy="211" r="62" fill="#fff" fill-opacity="0.16"/>
  <circle cx="375" cy="211" r="48" fill="#fff" fill-opacity="0.92"/>
  <path d="M362 190L397 211L362 232Z" fill="#33456b" stroke="#33456b" stroke-width="6" stroke-linejoin="round"/>`,
)

/**
 * Heights of the bars in the audio cover. Their number is tied to the 7 below, the index of the
 * middle one: 15 bars run from 114 to 636, which leaves 114 free on either side. Each is centred
 * on the line at 375, so 256 reaches from 247 to 503.
 */
const loudness = [40, 78, 130, 92, 168, 220, 150, 256, 196, 120, 176, 90, 132, 64, 36]

export const audioCover = svg(
  750,
  750,
  `${dusk}
  <linearGradient id="sound" x2="0" y2="1"><stop stop-color="#9cc5ff"/><stop offset="1" stop-color="#21cda3"/></linearGradient>
  ${loudness
    .map((height, index) => {
      const x = 375 + (index - 7) * 36 - 9
      return `<rect x="${x}" y="${375 - height / 2}" width="18" height="${height}" rx="9" fill="url(#sound)"/>`
    })
    .join('')}`,
)

/** Shown in the place of pictures that are not there yet. */
export const placeholder = svg(
  400,
  400,
  `<rect x="92" y="78" width="228" height="176" rx="18" fill="#e3e8f0" transform="rotate(7 206 166)"/>
  <rect x="80" y="112" width="240" height="184" rx="18" fill="#f7f9fc" stroke="#cfd7e4" stroke-width="6"/>
  <circle cx="136" cy="166" r="20" fill="#cfd7e4"/>
  <path d="M98 270L164 208L204 244L246 190L302 252V262A16 16 0 0 1 286 278H106Z" fill="#cfd7e4" stroke="#cfd7e4" stroke-width="6" stroke-linejoin="round"/>`,
)

/**
 * The shoulders run down to the lower edge, so the figure looks cut off by the frame.
 */
export const avatar = svg(
  240,
  240,
  `<linearGradient id="ground" x2="0" y2="1"><stop stop-color="#dbe8fb"/><stop offset="1" stop-color="#b9d2f6"/></linearGradient>
  <rect width="240" height="240" fill="url(#ground)"/>
  <circle cx="120" cy="96" r="42" fill="#fff"/><path d="M36 240C36 186 72 156 120 156S204 186 204 240Z" fill="#fff"/>`,
)
