/*
 * Installs the packages before it imports tsx and the TypeScript benchmark dynamically, since
 * static imports would be resolved before the installation.
 */
import { findChromium, installPackages } from './setup.mjs'

installPackages()
process.env.CHROMIUM = findChromium()

const { register } = await import('tsx/esm/api')
register()
await import('./bench.ts')
