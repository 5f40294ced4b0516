/*
 * Installs missing packages, builds the app for production, then starts the gateway.
 */
import { installPackages } from './setup.mjs'

installPackages()

process.env.NODE_ENV = 'production'
const { build } = await import('vite')
await build({ logLevel: 'warn' })

const { register } = await import('tsx/esm/api')
register()
await import('../gateway/main.ts')
