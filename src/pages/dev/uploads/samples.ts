/**
 * Makes sample files in the browser: a short video recorded from a canvas, and a PDF written as
 * text.
 */
const SECONDS = 2

/** A square that changes its colour. */
export function recordVideo(): Promise<Blob> {
  const canvas = Object.assign(document.createElement('canvas'), { width: 320, height: 240 })
  const context = canvas.getContext('2d')!
  const recorder = new MediaRecorder(canvas.captureStream(10))
  const parts: Blob[] = []
  let hue = 0
  const timer = setInterval(() => {
    context.fillStyle = `hsl(${(hue += 15)} 60% 50%)`
    context.fillRect(0, 0, canvas.width, canvas.height)
  }, 100)
  // The promise below runs its function at once, so the recorder has started long before this
  // fires.
  setTimeout(() => recorder.stop(), SECONDS * 1000)
  return new Promise((resolve) => {
    recorder.ondataavailable = ({ data }) => parts.push(data)
    // The last data arrive before the stop event, so the parts are complete here.
    recorder.onstop = () => {
      clearInterval(timer)
      // Drops the parameters: "video/webm;codecs=vp8" becomes "video/webm".
      resolve(new Blob(parts, { type: recorder.mimeType.split(';', 1)[0] }))
    }
    recorder.start()
  })
}

/** Each page shows its number. The readers of PDFs do without the table of its parts. */
export function makePdf(pages: number): Blob {
  const numbers = Array.from({ length: pages }, (_, index) => index)
  // An object's number is its position plus one. Three come first, then two for each page: index 1
  // has its page in 6 and its content in 7.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages} /Kids [${numbers.map((index) => `${4 + 2 * index} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
    ...numbers.flatMap((index) => {
      // Plain ASCII, so its length in characters is also the length in bytes that the stream has
      // to state.
      const content = `BT /F 200 Tf 180 360 Td (${index + 1}) Tj ET`
      return [
        `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents ${5 + 2 * index} 0 R
          /Resources << /Font << /F 3 0 R >> >> >>`,
        `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
      ]
    }),
  ]
  const body = objects.map((object, index) => `${index + 1} 0 obj\n${object}\nendobj\n`).join('')
  return new Blob([`%PDF-1.4\n${body}trailer\n<< /Root 1 0 R >>\n%%EOF`], { type: 'application/pdf' })
}
