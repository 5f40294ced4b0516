import { once } from 'node:events'
import { createServer as createHttpServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { createServer } from 'vite'
import { serve } from '../gateway/serve'
import { readSettings } from '../gateway/settings'

// Hot reload has a free port of its own, so that several checkouts run side by side.
const hotReload = createHttpServer().listen(0, readSettings().host ?? '127.0.0.1')
await once(hotReload, 'listening')
const { port } = hotReload.address() as AddressInfo

const vite = await createServer({
  server: { middlewareMode: true, hmr: { server: hotReload, clientPort: port } },
})
await serve(vite.middlewares)
