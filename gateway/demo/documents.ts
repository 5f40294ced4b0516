/*
 * Makes the demo's files in memory: a PDF with a drawn room, some text and a table on each page,
 * and a workbook with one sheet. printDocument derives its measures once from the format and uses
 * them for all pages, with breakLines wrapping the words. makeWorkbook writes the XML parts as
 * strings, and zip packs them into the archive that such a workbook has to be. Both return a
 * Buffer and leave storing it to the caller.
 */
import { crc32 } from 'node:zlib'
import { canvas, chineseFont } from '../files/canvas.mjs'
import type { RoomName } from './addresses'
import { drawRoom, rooms } from './pictures/rooms'

export interface DocumentPage {
  room: RoomName
  title: string
  words: string
  /** Name and value. */
  facts: [string, string][]
}

/** A PDF, to be read on a phone: a picture, what there is to say, and a small table. Slides lie on their side. */
export function printDocument(name: string, pages: DocumentPage[], isSlides = false): Buffer {
  const document = new canvas.PDFDocument({ title: name })
  const [width, height] = isSlides ? [960, 540] : [595, 842]
  // A slide has the picture on its left, 441.6 of 960 wide, and the text begins 40 further on at
  // 481.6. An upright page has it across the top, with the text below.
  const picture = isSlides ? [width * 0.46, height] : [width, 380]
  const size = isSlides ? 26 : 20
  const left = isSlides ? picture[0] + 40 : 46
  const right = width - 40
  // Baseline of the title, 380 + 76 = 456 on an upright page. What follows is placed from here in
  // multiples of size.
  const top = isSlides ? 124 : picture[1] + 76

  pages.forEach(({ room, title, words, facts }, index) => {
    const context = document.beginPage(width, height)
    const write = (text: string, x: number, y: number, size: number, colour: string, weight = 'normal') => {
      context.font = `${weight} ${size}px ${chineseFont}`
      context.fillStyle = colour
      context.fillText(text, x, y)
    }
    const image = new canvas.Image()
    // Drawn with 1.4 times the measures of its place, 833 by 532 on an upright page, and scaled
    // down by drawImage.
    image.src = Buffer.from(drawRoom(rooms[room], Math.round(picture[0] * 1.4), Math.round(picture[1] * 1.4)))
    context.drawImage(image, 0, 0, picture[0], picture[1])

    context.fillStyle = '#b5673f'
    context.fillRect(left, top - 50, 40, 5)
    write(title, left, top, 36, '#4a3b30', 'bold')
    // measureText goes by the current font, and the title has just left it bold at 36. Upright
    // lines are 509 wide, enough for about 25 full-width characters of 20.
    context.font = `${size}px ${chineseFont}`
    const lines = breakLines(words, (line) => context.measureText(line).width <= right - left)
    lines.forEach((line, row) => write(line, left, top + size * (2.4 + row * 1.7), size, '#5f5247'))

    facts.forEach(([fact, value], row) => {
      // The table moves down with the number of lines: after three of them its first row on an
      // upright page is at 456 + 20 × 8.3 = 622, the next one 42 lower. The page doesn't grow, so
      // words and facts have to end above the footer.
      const y = top + size * (3.2 + lines.length * 1.7 + row * 2.1)
      context.fillStyle = '#e6dccb'
      context.fillRect(left, y + size * 0.65, right - left, 1)
      write(fact, left, y, size * 0.9, '#94867a')
      write(value, left + size * 5.5, y, size * 0.9, '#4a3b30')
    })
    write(`${name}　${index + 1} / ${pages.length}`, left, height - 24, 12, '#a99c8f')
    document.endPage()
  })
  return document.close()
}

/**
 * Breaks between characters, since Chinese has no spaces to break at. With room for three, 一二三，四
 * becomes 一二三， and 四: the comma stays although it no longer fits, so a line can be slightly wider
 * than asked. An empty text gives one empty line.
 */
export function breakLines(text: string, fits: (line: string) => boolean): string[] {
  const lines = ['']
  for (const character of text) {
    // No line begins with a punctuation mark.
    if (fits(lines.at(-1)! + character) || '，。、；：'.includes(character))
      lines[lines.length - 1] += character
    else lines.push(character)
  }
  return lines
}

/** A workbook with one sheet, whose first row is the heading. */
export function makeWorkbook(sheetName: string, rows: (string | number)[][]): Buffer {
  // Strings stand in the cell itself, which spares a table of shared strings. Cells carry no
  // reference, so their order alone decides the column, and a gap needs an empty string.
  const cells = (row: (string | number)[]) =>
    row.map((cell) =>
      typeof cell === 'number' ? `<c><v>${cell}</v></c>` : `<c t="inlineStr"><is><t>${cell}</t></is></c>`,
    )
  const main = 'http://schemas.openxmlformats.org/spreadsheetml/2006/main'
  const office = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships'
  const packages = 'http://schemas.openxmlformats.org/package/2006'
  const types = 'application/vnd.openxmlformats-officedocument.spreadsheetml'
  return zip({
    '[Content_Types].xml': `<Types xmlns="${packages}/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Default Extension="xml" ContentType="application/xml"/><Override PartName="/xl/workbook.xml" ContentType="${types}.sheet.main+xml"/><Override PartName="/xl/sheet.xml" ContentType="${types}.worksheet+xml"/></Types>`,
    '_rels/.rels': `<Relationships xmlns="${packages}/relationships"><Relationship Id="r1" Type="${office}/officeDocument" Target="xl/workbook.xml"/></Relationships>`,
    'xl/workbook.xml': `<workbook xmlns="${main}" xmlns:r="${office}"><sheets><sheet name="${sheetName}" sheetId="1" r:id="r1"/></sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': `<Relationships xmlns="${packages}/relationships"><Relationship Id="r1" Type="${office}/worksheet" Target="sheet.xml"/></Relationships>`,
    'xl/sheet.xml': `<worksheet xmlns="${main}"><cols><col min="1" max="2" width="24" customWidth="1"/></cols><sheetData>${rows.map((row) => `<row>${cells(row).join('')}</row>`).join('')}</sheetData></worksheet>`,
  })
}

/** An archive without compression. */
function zip(texts: Record<string, string>): Buffer {
  const parts: Buffer[] = []
  const directory: Buffer[] = []
  let offset = 0
  for (const [path, text] of Object.entries(texts)) {
    const name = Buffer.from(path)
    // The XML declaration is added here, so the texts begin with their root element. Checksum and
    // lengths are taken from these bytes, not from the characters of the string.
    const content = Buffer.from(`<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n${text}`)
    // Version, flag for names in UTF-8, no compression, a date, then what both records say of the file.
    const shared = Buffer.alloc(26)
    shared.writeUInt16LE(20, 0)
    shared.writeUInt16LE(0x800, 2)
    shared.writeUInt16LE(0x5a21, 8)
    shared.writeUInt32LE(crc32(content), 10)
    shared.writeUInt32LE(content.length, 14)
    shared.writeUInt32LE(content.length, 18)
    shared.writeUInt16LE(name.length, 22)
    const place = Buffer.alloc(14)
    // Tells a reader of the directory where this file's own record begins, so it has to be written
    // before offset moves on.
    place.writeUInt32LE(offset, 10)

    parts.push(Buffer.from('PK\x03\x04'), shared, name, content)
    directory.push(Buffer.from('PK\x01\x02\x14\0', 'latin1'), shared, place, name)
    // Signature 4, shared 26, then name and content. The first name has 19 bytes, so the second
    // record begins at 49 plus the first content. After the loop, offset is where the directory
    // starts.
    offset += 4 + shared.length + name.length + content.length
  }
  const index = Buffer.concat(directory)
  const end = Buffer.alloc(18)
  // The loop pushes four buffers for each file: five files make 20, and 20 / 4 = 5. Another buffer
  // in that push would need another divisor.
  end.writeUInt16LE(directory.length / 4, 4)
  end.writeUInt16LE(directory.length / 4, 6)
  end.writeUInt32LE(index.length, 8)
  end.writeUInt32LE(offset, 12)
  return Buffer.concat([...parts, index, Buffer.from('PK\x05\x06'), end])
}
