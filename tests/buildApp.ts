import { build } from 'vite'
import { type Build, builds, cacheOf, folderOf } from './builds'

/** Builds the app in folders of its own, so a running `npm start` or `npm run dev` keeps its files. */
export default async function buildApp(): Promise<void> {
  const environment = { ...process.env }
  for (const name of Object.keys(builds) as Build[]) {
    // Vitest's own NODE_ENV would build the development form.
    Object.assign(process.env, { NODE_ENV: 'production' }, builds[name])
    await build({
      logLevel: 'error',
      cacheDir: cacheOf(name),
      build: { outDir: folderOf(name), emptyOutDir: true },
    })
    process.env = { ...environment }
  }
}
