import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import type { Browser } from 'playwright-core'
import { build } from 'vite'
import type { Measurement } from './measurement'

/** The measuring code, made one script as it would run in production. */
async function bundle(): Promise<string> {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'))
  const entry = fileURLToPath(new URL('./frameworkInBrowser.ts', import.meta.url))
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

export async function measureFramework(browser: Browser, address: string): Promise<Measurement[]> {
  const page = await browser.newPage()
  await page.goto(address)
  await page.evaluate(await bundle())
  const cost = await page.evaluate('bench.mixinCost()')
  const { listeners, elements } = await page.evaluate<{ listeners: number; elements: number }>(
    'bench.leftBehind()',
  )
  await page.close()
  return [
    {
      name: 'Mounting 5,000 components with the page mixin, against without',
      value: `${(cost as number).toFixed(2)} ×`,
    },
    {
      name: 'Event listeners after opening and closing a page 500 times',
      value: `${listeners.toFixed(2)} ×`,
    },
    { name: 'Document elements after the same', value: `${elements.toFixed(2)} ×` },
  ]
}
