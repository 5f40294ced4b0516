/*
 * Starts the gateway with the built app from ../dist, or ends with exit code 1 without it.
 */
import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { serve } from './serve'

const builtApp = fileURLToPath(new URL('../dist', import.meta.url))

if (existsSync(builtApp)) {
  await serve(builtApp)
} else {
  console.error('The app is not built yet: run "npm run build" first.')
  process.exitCode = 1
}
