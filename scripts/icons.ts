import { createRequire } from 'node:module'
import type { Plugin } from 'vite'
import { glyphs } from '../src/components/icons/glyphs.ts'

/** Stands in for a name that no glyph is mapped to. */
const PLACEHOLDER = 'help-square'

/** Icons in one picture. The first screen needs only those of the first. */
const STRIP = 12

const modules: Record<string, () => string> = {
  'virtual:icons.css': iconStyles,
  'virtual:iconSprite': () => `export default ${JSON.stringify(iconSprite())}`,
}

interface IconSet {
  width: number
  icons: Record<string, { body: string }>
}

/** All mapped icons: as a style sheet with a class for each, and as the symbols of a picture. */
export function icons(): Plugin {
  return {
    name: 'icons',
    resolveId: (id) => (id in modules ? `\0${id}` : null),
    load: (id) => modules[id.slice(1)]?.() ?? null,
  }
}

function drawings(): { name: string; size: number; body: string }[] {
  const set = createRequire(import.meta.url)('@iconify-json/tabler/icons.json') as IconSet
  return Object.entries({ ...glyphs, 'icon-missing': PLACEHOLDER }).map(([name, glyph]) => {
    const icon = set.icons[glyph]
    if (!icon) throw new Error(`"${name}" is mapped to "${glyph}", which the icon set does not have`)
    return { name, size: set.width, body: icon.body }
  })
}

/**
 * The icons of a strip share one picture, of which each shows its own part: a picture for each of them would take a
 * slow phone longer than all other styles of the first screen, and one for all would have to be drawn for each icon.
 */
function iconStyles(): string {
  const all = drawings()
  const strips = Array.from({ length: Math.ceil(all.length / STRIP) }, (_, index) =>
    all.slice(index * STRIP, (index + 1) * STRIP),
  )
  return strips.map(stripStyles).join('\n')
}

function stripStyles(strip: ReturnType<typeof drawings>): string {
  const [{ size }] = strip
  // Between two icons there is room, so that none shows at the edge of its neighbour.
  const step = (size * 4) / 3
  const length = (STRIP - 1) * step + size
  const drawn = strip.map(({ body }, index) => `<g transform="translate(${index * step})">${body}</g>`)
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${length} ${size}">${drawn.join('')}</svg>`
  const selectors = strip.map(({ name }) => (name === 'icon-missing' ? ':where(.iconfont)' : `.${name}`))
  const places = selectors.map((selector, index) => `${selector}{--place:${(100 * index) / (STRIP - 1)}%}`)
  return `${selectors.join()}{
    --strip:url("data:image/svg+xml,${encodeURIComponent(svg)}");
    --strip-length:${(100 * length) / size}%
  }${places.join('')}`
}

function iconSprite(): string {
  const symbols = drawings().map(
    ({ name, size, body }) => `<symbol id="${name}" viewBox="0 0 ${size} ${size}">${body}</symbol>`,
  )
  return `<svg xmlns="http://www.w3.org/2000/svg" display="none">${symbols.join('')}</svg>`
}
