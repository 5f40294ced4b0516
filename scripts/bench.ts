import { startApp } from '../tests/app'
import buildApp from '../tests/buildApp'
import { measureFramework } from './bench/framework'
import type { Measurement } from './bench/measurement'

await buildApp()
const app = await startApp('trial')
const rows: Measurement[] = []
try {
  rows.push(...(await measureFramework(app.browser, app.address)))
} finally {
  await app.close()
}
console.table(Object.fromEntries(rows.map(({ name, value }) => [name, value])))
