/*
 * Installs missing packages, then starts the TypeScript development server through tsx.
 */
import { installPackages } from './setup.mjs'

installPackages()
process.env.TRIAL_PAGES = 'true'

/**
 * Imported only now, since a static import would run before the installation.
 */
const { register } = await import('tsx/esm/api')
register()
await import('./dev.ts')
