/*
 * Checks types, style and tests in turn; the first failure ends the program.
 */
import { findChromium, installPackages, run } from './setup.mjs'

installPackages()
process.env.CHROMIUM = findChromium()

console.log('Checking types and style ...')
run('npx', ['vue-tsc', '--noEmit'])
run('npm', ['run', '--silent', 'lint'])
run('npx', ['vitest', 'run'])
