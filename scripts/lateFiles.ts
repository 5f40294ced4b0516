import type { Plugin } from 'vite'
import { replace } from './replace.ts'

const link = 'const link = document.createElement("link");'
const fetchScript =
  'if (!isCss) return fetch(dep).then((answer) => answer.ok ? answer.arrayBuffer() : Promise.reject(new Error(dep.pathname)));'

/** See `chunkOf`. */
const started = /\/(rolldown-runtime|common|shared|start)-[^/]+$/

const changes = [
  // Styles that come later belong behind those of the start, which stand in the body.
  ['document.head.appendChild', 'document.body.appendChild'],
  // A browser never asks again for a module that it failed to get. So scripts are in its cache before they count
  // as modules, and a part that didn't come can be tried again.
  [link, fetchScript + link],
]

/** Changes how the build tool's loader fetches what comes after the start. */
export function lateFiles(): Plugin {
  let isFound = false

  return {
    name: 'late-files',
    apply: 'build',
    config: () => ({
      build: {
        modulePreload: {
          polyfill: false,
          // Also a part that stands in one file is to be fetched before it counts as a module. What the programs
          // start with is there by then, and naming it for each part would make the start larger.
          resolveDependencies: (file, others, { hostType }) =>
            hostType === 'js'
              ? [...new Set([file, ...others])].filter((name) => !started.test(name))
              : others,
        },
      },
    }),
    transform: {
      filter: { id: /vite\/preload-helper/ },
      handler(code) {
        isFound = true
        return changes.reduce((text, [known, replacement]) => replace(text, known, replacement), code)
      },
    },
    buildEnd(failure) {
      if (!failure && !isFound) throw new Error('the build tool has no loader of late files any more')
    },
  }
}
