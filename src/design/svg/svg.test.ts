// @vitest-environment happy-dom
import { describe, expect, it } from 'vitest'
import { parseInert } from '../markup'
import { coverSize } from './frames'
import { getTemplate, getTemplates, textOf } from './tags'

describe('a tag', () => {
  // Contains angle brackets, both kinds of quotes and an ampersand, which would break the markup
  // if one were left unescaped.
  const text = `<b onclick="alert(1)">"春" & '夏'</b>`

  it('shows any text as it is', () => {
    const shown = getTemplates(text, 60).map(({ svg }) => textOf(svg).trim())
    // The fourth label ignores the text; its two text elements, "#" and "test", are joined.
    expect(shown).toEqual([text, text, text, '#test', text])
  })

  it('stands on a page as a picture that knows its text', () => {
    // Index 4 is the pill, 24px high, which shares the id 4 with the label before it.
    const { id, svg } = getTemplates(text, 60)[4]
    const tag = parseInert(getTemplate(id, svg)).firstElementChild!
    const picture = tag.querySelector('img')!
    expect(tag.getAttribute('svg-id')).toBe('4')
    expect(picture.getAttribute('svg-text')).toBe(text)
    expect(picture.getAttribute('style')).toBe('height:24px')
    expect(decodeURIComponent(picture.src)).toBe(`data:image/svg+xml,${svg}`)
  })
})

// At full width the first picture would be 269 high, less than 620, so its width grows to 538 ×
// 620 / 269 = 1240. No number is less than NaN, so the last one keeps the full width.
it.each([
  [1000, 500, 620, 1240, 620],
  [500, 1000, 620, 538, 1076],
  [1000, 500, NaN, 538, 269],
])('fits a picture of %i × %i into a frame %i high', (width, height, frameHeight, fitWidth, fitHeight) => {
  expect(coverSize({ width, height }, { width: 538, height: frameHeight })).toEqual({
    width: fitWidth,
    height: fitHeight,
  })
})
