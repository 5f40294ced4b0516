import type { Plugin } from 'vite'

/** The code grows with the version: 1.2.3 has 1002003. */
export function manifestOf(version: string): string {
  const [major, minor, patch] = version.split('.').map(Number)
  return JSON.stringify({ version: { name: version, code: major * 1e6 + minor * 1e3 + patch } })
}

/** Tells in a file of its own which version was built. */
export function manifest(version: string): Plugin {
  const source = manifestOf(version)
  return {
    name: 'manifest',
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 'manifest.json', source })
    },
    configureServer(server) {
      server.middlewares.use('/manifest.json', (_request, response) => void response.end(source))
    },
  }
}
