import { readdirSync } from 'node:fs'
import { basename, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const kit = fileURLToPath(new URL('../src/components', import.meta.url))

/**
 * Templates place the kit's tags without importing them. This gives each component those that its template names,
 * so that a page loads no others. What the component registers itself goes before.
 */
export function kitTags(): Plugin {
  return {
    name: 'kit-tags',
    transform(code, id) {
      if (!id.endsWith('.vue')) return
      const files = kitFiles()
      const tags = new Set([...code.matchAll(/_resolveComponent\("(vy-[a-z-]+)"/g)].map(([, tag]) => tag))
      const names = [...tags].map(toComponentName).filter((name) => name in files && files[name] !== id)
      if (names.length === 0) return
      // Under names of their own, since the component may import the same one.
      const imports = names.map((name) => `import kit_${name} from ${JSON.stringify(files[name])}`)
      const pairs = names.map((name) => `${name}: kit_${name}`)
      const given = `_sfc_main.components = { ${pairs.join(', ')}, ..._sfc_main.components }`
      // Behind the last line, so that the source map stays true.
      return { code: [code, ...imports, given].join('\n'), map: null }
    },
  }
}

const toComponentName = (tag: string) =>
  tag.replace(/(?:^|-)([a-z])/g, (_match, letter: string) => letter.toUpperCase())

/** Read each time: somebody may add a component while the development server runs. */
function kitFiles(): Record<string, string> {
  const files = readdirSync(kit, { recursive: true, encoding: 'utf8' }).filter((file) =>
    /\bVy\w+\.vue$/.test(file),
  )
  return Object.fromEntries(files.map((file) => [basename(file, '.vue'), join(kit, file)]))
}
