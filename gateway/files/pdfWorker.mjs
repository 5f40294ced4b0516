import { writeFile } from 'node:fs/promises'
import { pathToFileURL } from 'node:url'
import { getDocument, VerbosityLevel } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { canvas, chineseFont, pdfFolder } from './canvas.mjs'
import { answerTasks } from './worker.mjs'

const width = 1000
const longest = 10_000

// A document may leave out a font that it takes for granted everywhere. The drawing library would show Chinese in
// its Latin stand-ins as boxes.
for (const alias of ['sans-serif', 'serif']) canvas.GlobalFonts.setAlias(chineseFont, alias)

/** @type {{ path: string, opening: ReturnType<typeof getDocument> } | undefined} */
let latest

function open(/** @type {string} */ path) {
  if (latest?.path !== path) {
    void latest?.opening.destroy()
    const opening = getDocument({
      url: pathToFileURL(path).href,
      // Reads only what a page needs: the file may be large.
      disableAutoFetch: true,
      disableStream: true,
      cMapUrl: `${pdfFolder}/cmaps/`,
      standardFontDataUrl: `${pdfFolder}/standard_fonts/`,
      wasmUrl: `${pdfFolder}/wasm/`,
      iccUrl: `${pdfFolder}/iccs/`,
      maxImageSize: 100_000_000,
      isEvalSupported: false,
      verbosity: VerbosityLevel.ERRORS,
    })
    latest = { path, opening }
  }
  return latest.opening.promise
}

async function drawPage(
  /** @type {string} */ path,
  /** @type {number} */ number,
  /** @type {string} */ target,
) {
  const file = await open(path)
  const page = await file.getPage(number)
  const size = page.getViewport({ scale: 1 })
  const viewport = page.getViewport({ scale: Math.min(width / size.width, longest / size.height) })
  const picture = canvas.createCanvas(Math.round(viewport.width), Math.round(viewport.height))
  await page.render({ canvas: picture, canvasContext: picture.getContext('2d'), viewport }).promise
  await writeFile(target, await picture.encode('png'))
  page.cleanup()
}

answerTasks(
  async (/** @type {{ source: string, page?: number, target: string }} */ { source, page, target }) =>
    page ? drawPage(source, page, target) : (await open(source)).numPages,
)
