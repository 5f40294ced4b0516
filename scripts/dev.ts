import { createServer } from 'vite'
import { serve } from '../gateway/serve'

const vite = await createServer({ server: { middlewareMode: true } })
await serve(vite.middlewares)
