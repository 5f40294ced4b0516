/*
 * Starts the gateway with the settings of the environment and prints its address and the demo
 * sign-ins. Settings are read inside the same try as the start, so a bad one also ends as a single
 * message and exit code 1. Once it runs, a signal closes the server before the process exits.
 */
import { demoSignIns } from './demo/index'
import { type GatewayOptions, startGateway } from './server'
import { readSettings } from './settings'

/** Runs the gateway from the command line, with the given app, until the process is told to end. */
export async function serve(app: GatewayOptions['app']) {
  try {
    const settings = readSettings()
    const { address, close } = await startGateway({ ...settings, app })
    for (const signal of ['SIGINT', 'SIGTERM'] as const) {
      // Exits even if closing fails. The handler is gone after one use, so repeating the signal
      // ends a close that hangs.
      process.once(signal, () => void close().finally(() => process.exit()))
    }

    console.log(`\nThe app runs at ${address} (Ctrl+C ends it).`)
    console.log(`\nSign in with the password ${settings.demoPassword} as`)
    for (const { mobile, name, role } of demoSignIns) console.log(`  ${mobile}  ${name}, ${role}`)
  } catch (error) {
    console.error(startFailure(error as Error & { code?: string; port?: number }))
    process.exit(1)
  }
}

function startFailure({ code, port, message }: Error & { code?: string; port?: number }): string {
  if (code !== 'EADDRINUSE') return message
  return `Port ${port} is in use: end the program that holds it, or choose another one with PORT.`
}
