import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { chunkOf } from './scripts/chunks.ts'
import { compress } from './scripts/compress.ts'
import { icons } from './scripts/icons.ts'
import { kitTags } from './scripts/kitTags.ts'
import { lateFiles } from './scripts/lateFiles.ts'
import { manifest, manifestOf } from './scripts/manifest.ts'
import { startScreen } from './scripts/startScreen.ts'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const { version } = JSON.parse(readFileSync(here('./package.json'), 'utf8')) as { version: string }

export default defineConfig({
  plugins: [vue(), kitTags(), icons(), startScreen(), lateFiles(), manifest(version), compress()],
  resolve: {
    alias: [
      { find: '@', replacement: here('./src') },
      { find: /^vant$/, replacement: here('./src/phone/vant.ts') },
    ],
  },
  define: {
    __APP_VERSION__: JSON.stringify(version),
    __APP_MANIFEST__: JSON.stringify(manifestOf(version)),
    __TRIAL_PAGES__: process.env.TRIAL_PAGES === 'true',
  },
  build: {
    target: 'es2022',
    // What makes films is that large, and comes only when somebody makes one.
    chunkSizeWarningLimit: 600,
    rollupOptions: {
      output: { codeSplitting: { groups: [{ name: chunkOf }], includeDependenciesRecursively: false } },
      input: ['index', 'hybrid/html/index', 'open/index', 'console/index'].map((page) =>
        here(`./${page}.html`),
      ),
      // Packing the files takes its time; that is no news at each start.
      checks: { pluginTimings: false },
    },
  },
  test: {
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          include: ['{src,gateway,scripts}/**/*.test.ts'],
          // A busy machine is no fault of the code.
          testTimeout: 30_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 10_000 } },
        },
      },
      {
        extends: true,
        test: {
          name: 'browser',
          include: ['tests/**/*.test.ts'],
          globalSetup: 'tests/buildApp.ts',
          // Several browsers at once make each other slow, and now and then a quick double tap a slow one.
          retry: 1,
          maxWorkers: 4,
          sequence: { groupOrder: 1 },
          expect: { poll: { timeout: 15_000 } },
          testTimeout: 60_000,
          hookTimeout: 60_000,
        },
      },
    ],
  },
})
