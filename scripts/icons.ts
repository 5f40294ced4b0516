import { createRequire } from 'node:module'
import type { Plugin } from 'vite'
import { glyphs } from '../src/components/icons/glyphs.ts'

/** Stands in for a name that no glyph is mapped to. */
const PLACEHOLDER = 'help-square'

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
  return Object.entries({ 'icon-missing': PLACEHOLDER, ...glyphs }).map(([name, glyph]) => {
    const icon = set.icons[glyph]
    if (!icon) throw new Error(`"${name}" is mapped to "${glyph}", which the icon set does not have`)
    return { name, size: set.width, body: icon.body }
  })
}

function iconStyles(): string {
  return drawings()
    .map(({ name, size, body }) => {
      const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}">${body}</svg>`
      const selector = name === 'icon-missing' ? ':where(.iconfont)' : `.${name}`
      return `${selector}{--glyph:url("data:image/svg+xml,${encodeURIComponent(svg)}")}`
    })
    .join('\n')
}

function iconSprite(): string {
  const symbols = drawings().map(
    ({ name, size, body }) => `<symbol id="${name}" viewBox="0 0 ${size} ${size}">${body}</symbol>`,
  )
  return `<svg xmlns="http://www.w3.org/2000/svg" display="none">${symbols.join('')}</svg>`
}
