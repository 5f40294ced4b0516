import { createRequire } from 'node:module'
import type { Plugin } from 'vite'
import { glyphs } from '../src/components/icons/glyphs.ts'

const MODULE = 'virtual:icons.css'

interface IconSet {
  width: number
  icons: Record<string, { body: string }>
}

/** The style sheet of all mapped icons: each class draws its glyph in the colour and size of the text around it. */
export function icons(): Plugin {
  return {
    name: 'icons',
    resolveId: (id) => (id === MODULE ? `\0${MODULE}` : null),
    load: (id) => (id === `\0${MODULE}` ? iconStyles() : null),
  }
}

function iconStyles(): string {
  const set = createRequire(import.meta.url)('@iconify-json/tabler/icons.json') as IconSet
  return Object.entries(glyphs)
    .map(([name, glyph]) => {
      const icon = set.icons[glyph]
      if (!icon) throw new Error(`"${name}" is mapped to "${glyph}", which the icon set does not have`)
      const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${set.width} ${set.width}">${icon.body}</svg>`
      return `.${name}{--glyph:url("data:image/svg+xml,${encodeURIComponent(svg)}")}`
    })
    .join('\n')
}
