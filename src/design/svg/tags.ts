/*
 * Draws labels around a text as SVG and packs a chosen one into an element of a page. The text is
 * measured first, because the drawings derive their widths from it, and it is escaped once before
 * it is put into them. Each drawing is a complete SVG string. For the page it becomes the address
 * of an image, with the text read back out of the drawing and kept beside it.
 */
import { escapeMarkup, parseInert } from '../markup'
import { toDataUrl } from './toDataUrl'

/** A label drawn around a text. */
export interface TagTemplate {
  /** Tags keep it. The first template with that number draws them anew. */
  id: number
  /**
   * Complete markup, with the text already escaped.
   */
  svg: string
}

/**
 * Created at the first measurement and kept for later ones, so that loading the module needs no
 * document.
 */
let canvas: CanvasRenderingContext2D | undefined

/** In pixels, as all templates reckon with it. */
export function measureTextWidth(text: string): number {
  canvas ??= document.createElement('canvas').getContext('2d')!
  // Set on every call, so that a changed font of the page counts. The family is that of the root
  // element, while the size is fixed at the 14px of the line and the two arrow-shaped labels.
  canvas.font = `14px ${getComputedStyle(document.documentElement).fontFamily}`
  return canvas.measureText(text).width
}

/**
 * Both arguments are inserted as markup, so a text must be escaped before it gets here.
 */
const svg = (size: string, content: string) =>
  `<svg ${size} version="1.1" xmlns="http://www.w3.org/2000/svg">${content}</svg>`

/** The ring grows thicker and paler, and back, without end. */
const pulse = (
  [
    ['a1', '0s;a2.end', 'stroke-opacity', 0.8, 0.2],
    ['a2', 'a1.end', 'stroke-opacity', 0.2, 0.8],
    ['a3', '0s;a4.end', 'stroke-width', 2, 3],
    ['a4', 'a3.end', 'stroke-width', 3, 2],
  ] as const
)
  .map(
    ([id, begin, attribute, from, to]) =>
      `<animate id="${id}" attributeType="XML" attributeName="${attribute}" from="${from}" to="${to}" begin="${begin}" dur="1s" fill="freeze"/>`,
  )
  .join('')

/**
 * For a text 60 wide, `right` is 100: the text runs from 26 to about 86, and the line under it
 * ends 14 further on. The breaks around the text become part of what `textOf` reads.
 */
const line = (text: string, right: number) =>
  svg(
    `width="${right}px" height="31px"`,
    `<polyline points="5,15 15,26 ${right},26" fill="none" stroke="#333333" stroke-width="1"/>
    <circle cx="5" cy="15" r="3" stroke="#333333" stroke-width="2" fill="#ffffff">${pulse}</circle>
    <text x="26" y="20" font-size="14px" fill="#333333">
      ${text}
    </text>`,
  )

/**
 * The path names no fill and so gets the black that SVG starts with, against which the white text
 * and dot stand out.
 */
const solidLabel = (text: string, right: number) =>
  svg(
    `width="${right}px" height="31px"`,
    `<path d="M0 12 L15 0  L${right} 0 L${right} 24 L15 24 Z" stroke-width="1" color="#333333"/>
    <circle cx="15" cy="12" r="4" fill="#ffffff"/>
    <text x="28" y="17" font-size="14px" fill="#ffffff">${text}</text>`,
  )

/**
 * One pixel wider than the shape, because half of the stroke lies outside the path and would be
 * cut off at the right edge. The top edge lies at 1 instead of 0 for the same reason.
 */
const outlinedLabel = (text: string, right: number) =>
  svg(
    `width="${right + 1}px" height="31px"`,
    `<path d="M0 12 L15 1  L${right} 1 L${right} 24 L15 24 Z" stroke="#333333" stroke-width="1" fill="#ffffff" fill-opacity="0.5"/>
    <circle cx="15" cy="12" r="4" fill="#ffffff" stroke="#333333"/>
    <text x="28" y="17" font-size="14px" fill="#333333">${text}</text>`,
  )

/** A sample of its look: it shows a word of its own. */
const badge = (right: number) =>
  svg(
    `width="${right + 40}px" height="40px"`,
    `<defs>
      <filter id="f1" x="0" y="0" width="130%" height="130%">
        <feOffset result="offOut" in="SourceGraphic" dx="1" dy="1"/>
        <feGaussianBlur result="blurOut" in="offOut" stdDeviation="10"/>
        <feBlend in="SourceGraphic" in2="blurOut" mode="normal"/>
      </filter>
    </defs>
    <path d="M15 1 L15 1  L${right} 1 A12 11 0 0 1 ${right} 24 L${right} 24 L15 24 A12 11 0 0 1 12 1 Z" stroke="#ffffff" stroke-width="2" fill="#000000" fill-opacity="0.8" filter="url(#f1)"/>
    <circle cx="13" cy="12" r="8" fill="#ffffff" stroke="#333333"/>
    <text x="9" y="16" font-size="12px" fill="#777777">#</text>
    <text x="28" y="16" font-size="12px" fill="#ffffff">test</text>
    <rect x="92" y="11" width="40" height="2" fill="#333333" filter="url(#f1)"/>
    <circle cx="130" cy="12" r="4" fill="#ffffff" stroke="#555555" stroke-width="4"/>`,
  )

/**
 * Takes red, green and blue as three numbers parted by spaces. Each becomes the constant of its
 * row, so the colour of the input has no effect; the last row halves its opacity. The filter
 * around it must have named a result "blurred" before this step.
 */
const shadow = (grey: string) =>
  `<feColorMatrix values="${grey
    .split(' ')
    .map((value) => `0 0 0 0 ${value}`)
    .join('   ')}  0 0 0 0.5 0" type="matrix" in="blurred"/>`

/** The shadow of a shape without what lies under the shape itself. */
const outerShadow = (id: number, region: string, radius: number, dy: number, grey: string) =>
  `<filter id="filter-${id}" ${region} filterUnits="objectBoundingBox">
    <feMorphology radius="${radius}" operator="dilate" in="SourceAlpha" result="spread"/>
    <feOffset dx="0" dy="${dy}" in="spread" result="moved"/>
    <feGaussianBlur stdDeviation="2" in="moved" result="soft"/>
    <feComposite in="soft" in2="SourceAlpha" operator="out" result="blurred"/>
    ${shadow(grey)}
  </filter>`

/**
 * Everything is placed from the width of the text. At 60, the body is 80 wide, the connector runs
 * from 80 to 100 and the dot is centred at 102.
 */
const pill = (text: string, width: number) => {
  // References by id reach across a whole document, so the ids contain the width: pills of
  // different widths placed inline don't take each other's shapes, and those of equal width have
  // equal shapes. The filters don't depend on the width and keep fixed ids.
  const [body, connector, dot] = [`path-${width}`, `path-${width}-1`, `path-${width}-3`]
  // The view box is 30 narrower than the picture but just as high, so nothing is scaled and the
  // drawing is centred: at 60 it is 110 within 140, with 15 free on either side. The xlink
  // namespace must be declared, or the picture would fail to parse as XML.
  return svg(
    `width="${width + 80}" height="24px" viewBox="0 0 ${width + 50} 24" xmlns:xlink="http://www.w3.org/1999/xlink"`,
    `<defs>
      <rect id="${body}" x="0" y="0" width="${width + 20}" height="19" rx="9.5"/>
      <path id="${connector}" d="M${width + 20},9.5 L${width + 40},9.5"/>
      <circle id="${dot}" cx="${width + 42}" cy="9.5" r="2.95866347"/>
      ${outerShadow(2, 'x="-10%" y="-28.9%" width="130.9%" height="178.9%"', 0.5, 2, '0.586899909 0.545353927 0.545353927')}
      ${outerShadow(4, 'x="-130%" y="-118.3%" width="370.4%" height="370.4%"', 1.5, 1, '0.689311594 0.689311594 0.689311594')}
      <filter id="filter-6" x="-90%" y="-1450.0%" width="287.7%" height="3200.0%" filterUnits="objectBoundingBox">
        <feMorphology radius="0.5" operator="dilate" in="SourceAlpha" result="spread"/>
        <feOffset dx="0" dy="1" in="spread" result="outer"/>
        <feMorphology radius="1" operator="erode" in="SourceAlpha" result="core"/>
        <feOffset dx="0" dy="1" in="core" result="inner"/>
        <feComposite in="outer" in2="inner" operator="out" result="ring"/>
        <feGaussianBlur stdDeviation="5" in="ring" result="blurred"/>
        ${shadow('0.643540534 0.643540534 0.643540534')}
      </filter>
    </defs>
    <g stroke="none" stroke-width="1" fill="none" fill-rule="evenodd">
      <g id="矩形">
        <use fill="black" filter="url(#filter-2)" xlink:href="#${body}"/>
        <use stroke="#F3F3F3" stroke-width="1" fill="#000000" fill-opacity="0.466127622" xlink:href="#${body}"/>
      </g>
      <g id="椭圆形">
        <use fill="black" filter="url(#filter-4)" xlink:href="#${dot}"/>
        <use stroke="#979797" stroke-width="3" fill="#FFFFFF" xlink:href="#${dot}"/>
      </g>
      <text id="TEST" font-size="12" font-weight="400" letter-spacing="0.4" fill="#FFFFFF"><tspan x="9" y="13">${text}</tspan></text>
      <g id="直线" stroke-linecap="square">
        <use fill="black" filter="url(#filter-6)" xlink:href="#${connector}"/>
        <use stroke="#333333" stroke-width="1" xlink:href="#${connector}"/>
      </g>
    </g>`,
  )
}

/** The labels for a text of the measured width. */
export function getTemplates(text: string, width: number): TagTemplate[] {
  // The only place where the text is escaped; a caller passes it plain, or its entities would
  // show.
  const content = escapeMarkup(text)
  // The 40 covers the space before the text, 26 or 28, and what remains behind it. The pill adds
  // its own margins and gets the bare width.
  const right = width + 40
  return [
    { id: 1, svg: line(content, right) },
    { id: 2, svg: solidLabel(content, right) },
    { id: 3, svg: outlinedLabel(content, right) },
    { id: 4, svg: badge(right) },
    { id: 4, svg: pill(content, width) },
  ]
}

/**
 * Needs a browser for measuring; `getTemplates` takes a known width instead.
 */
export const getTemplatesWithText = (text: string) => getTemplates(text, measureTextWidth(text))

/** What a tag says, with the spaces around it. */
export const textOf = (svg: string) =>
  [...parseInert(svg).querySelectorAll('text')].map(({ textContent }) => textContent).join('')

/** The page element that shows a tag. */
export function getTemplate(id: number, svg: string): string {
  // Keeps its unit, as in "31px", since it goes straight into the style below. Without an `svg`
  // element it is empty.
  const height = parseInert(svg).querySelector('svg')?.getAttribute('height') ?? ''
  // `textOf` returns the text unescaped, so it is escaped again for the attribute. `svg-text` lets
  // the words be read without decoding the picture.
  return `<div class="component" svg-id="${id}" editor="svg" closeable movable style="padding: 20px;width:180px;position:absolute;height:60px;display: flex;align-items: center;justify-content: center"><img class="svg" style="height:${escapeMarkup(height)}" svg-text="${escapeMarkup(textOf(svg))}" src="${toDataUrl(svg)}" alt=""></div>`
}
