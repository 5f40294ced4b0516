import { build } from 'vite'
import type { TestProject } from 'vitest/node'
import { type Build, builds, cacheOf, folderOf } from './builds'
import { makeKey, type UpdateKey } from './updatePackages'

declare module 'vitest' {
  interface ProvidedContext {
    updateKey: UpdateKey
  }
}

/** Builds the app in folders of its own, so a running `npm start` or `npm run dev` keeps its files. */
export default async function buildApp(project?: TestProject): Promise<void> {
  const updateKey = await makeKey()
  project?.provide('updateKey', updateKey)
  const environment = { ...process.env }
  for (const name of Object.keys(builds) as Build[]) {
    // Vitest's own NODE_ENV would build the development form.
    Object.assign(process.env, { NODE_ENV: 'production', VITE_UPDATE_KEY: updateKey.publicKey }, builds[name])
    await build({
      logLevel: 'error',
      cacheDir: cacheOf(name),
      build: { outDir: folderOf(name), emptyOutDir: true },
    })
    process.env = { ...environment }
  }
}
