import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { fileURLToPath } from 'node:url'

// Runs before any package is there, so it uses nothing but Node.

export const project = fileURLToPath(new URL('..', import.meta.url))

/**
 * Ends the program with one sentence that says what to do.
 * @returns {never}
 */
function giveUp(/** @type {string} */ sentence) {
  console.error(sentence)
  process.exit(1)
}

export function run(/** @type {string} */ command, /** @type {string[]} */ args) {
  const { status, error } = spawnSync(command, args, { cwd: project, stdio: 'inherit' })
  if (status === 0) return
  if (error) console.error(error.message)
  process.exit(status ?? 1)
}

/** Installs the packages when they are missing or older than the lock file. */
export function installPackages() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) {
    giveUp(`This needs Node 20.19 or later; here is ${process.versions.node}.`)
  }
  const installed = join(project, 'node_modules/.package-lock.json')
  const isFresh =
    existsSync(installed) &&
    statSync(installed).mtimeMs >= statSync(join(project, 'package-lock.json')).mtimeMs
  if (isFresh) return
  console.log('Installing packages (some minutes at the first time) ...')
  run('npm', ['ci', '--include=dev', '--loglevel=error', '--no-fund', '--no-audit'])
}

function findOnPath(/** @type {string[]} */ names) {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find((path) => existsSync(path))
}

/** The Chromium for browser tests, installed where that is possible. */
export function findChromium() {
  const find = () =>
    process.env.CHROMIUM ||
    findOnPath(['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'])
  const found = find()
  if (found) return found
  if (process.getuid?.() === 0 && findOnPath(['apt-get'])) {
    console.log('Installing Chromium ...')
    run('apt-get', ['update', '-qq'])
    run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium'])
  }
  return find() ?? giveUp('The browser tests need Chromium: install it, or name its path in CHROMIUM.')
}
