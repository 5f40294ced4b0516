import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'
import type { Plugin } from 'vite'

/** Pictures and fonts are packed already, and below this size there is nothing to gain. */
const packed = /\.(js|mjs|css|html|svg|wasm)$/
const smallest = 1024

/** Puts a packed copy beside each file of the build, so that the server need not pack anything itself. */
export function compress(): Plugin {
  return {
    name: 'compress',
    apply: 'build',
    async writeBundle({ dir }) {
      const files = await readdir(dir!, { recursive: true })
      await Promise.all(files.filter((name) => packed.test(name)).map((name) => pack(join(dir!, name))))
    },
  }
}

async function pack(path: string) {
  const content = await readFile(path)
  if (content.length < smallest) return
  // The very best takes twice as long and saves a fiftieth.
  const params = { [constants.BROTLI_PARAM_QUALITY]: 10, [constants.BROTLI_PARAM_SIZE_HINT]: content.length }
  await Promise.all([
    writeFile(`${path}.br`, await promisify(brotliCompress)(content, { params })),
    // Browsers take the better one only from this machine or by HTTPS.
    writeFile(`${path}.gz`, await promisify(gzip)(content, { level: 9 })),
  ])
}
