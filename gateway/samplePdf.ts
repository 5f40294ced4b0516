/** A PDF with one text on each page. It leaves its Chinese font to the reader, as many documents do. */
export function makePdf(pages: string[]): Buffer {
  // Objects refer to each other by their place in this list, counted from 1. The four fixed ones
  // come first, then two for each page: page 0 is object 5 with its content in 6, page 1 is 7 with
  // 8.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, index) => `${5 + index * 2} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type0 /BaseFont /STSong-Light /Encoding /UniGB-UCS2-H /DescendantFonts [4 0 R] >>',
    `<< /Type /Font /Subtype /CIDFontType0 /BaseFont /STSong-Light /DW 1000
      /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 2 >>
      /FontDescriptor << /Type /FontDescriptor /FontName /STSong-Light /Flags 6 /FontBBox [-25 -254 1000 880]
        /ItalicAngle 0 /Ascent 880 /Descent -120 /CapHeight 880 /StemV 93 >> >>`,
    ...pages.flatMap((text, index) => {
      // The font's encoding reads two-byte codes with the high byte first, so 中 becomes 4e2d.
      const code = Buffer.from(text, 'utf16le').swap16().toString('hex')
      const content = `BT /F1 36 Tf 60 700 Td <${code}> Tj ET`
      return [
        `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents ${6 + index * 2} 0 R
          /Resources << /Font << /F1 3 0 R >> >> >>`,
        `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
      ]
    }),
  ]
  return writePdf(objects)
}

/** The first object is the catalogue. */
export function writePdf(objects: string[]): Buffer {
  let text = '%PDF-1.4\n'
  // Each offset is taken before its object is appended; the first is 9, the length of the header.
  // Characters count as bytes here, so the objects must be plain ASCII.
  const offsets = objects.map((object, index) => {
    const offset = text.length
    text += `${index + 1} 0 obj\n${object}\nendobj\n`
    // A table entry must be exactly 20 bytes, including the space before the line break.
    return `${String(offset).padStart(10, '0')} 00000 n \n`
  })
  const table = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${offsets.join('')}`
  return Buffer.from(
    `${text}${table}trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${text.length}\n%%EOF`,
  )
}
