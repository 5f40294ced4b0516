import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'

const require = createRequire(import.meta.url)
const description = require.resolve('pdfjs-dist/package.json')

/** Of the library that reads PDFs, with the fonts and tables that it needs. */
export const pdfFolder = dirname(description)

/** The library that it draws with, and brings along. */
export const canvas = createRequire(description)('@napi-rs/canvas')

/** A font of our own, as the machine may have no Chinese one. */
export const chineseFont = 'Gateway Sans'

const fonts = join(dirname(require.resolve('@embedpdf/fonts-sc')), '../fonts')
for (const weight of ['Regular', 'Bold']) {
  canvas.GlobalFonts.registerFromPath(join(fonts, `NotoSansHans-${weight}.otf`), chineseFont)
}
