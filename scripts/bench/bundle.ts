import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { build } from 'vite'

/** A file of this folder made one script, as it would run in production. Its exports are members of `bench`. */
export async function bundle(name: string): Promise<string> {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'))
  const entry = fileURLToPath(new URL(`./${name}.ts`, import.meta.url))
  await build({
    configFile: false,
    logLevel: 'error',
    plugins: [vue()],
    resolve: { alias: { '@': fileURLToPath(new URL('../../src', import.meta.url)) } },
    cacheDir: folder,
    build: { outDir: folder, lib: { entry, formats: ['iife'], name: 'bench', fileName: () => 'bench.js' } },
    define: { 'process.env.NODE_ENV': '"production"', __APP_VERSION__: '""' },
  })
  const script = readFileSync(join(folder, 'bench.js'), 'utf8')
  rmSync(folder, { recursive: true })
  return script
}
