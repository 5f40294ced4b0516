import type { Plugin } from 'vite'

/** Tells in a file of its own which version was built. The code grows with the version: 1.2.3 has 1002003. */
export function manifest(version: string): Plugin {
  const [major, minor, patch] = version.split('.').map(Number)
  const source = JSON.stringify({ version: { name: version, code: major * 1e6 + minor * 1e3 + patch } })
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
