/*
 * Builds the app once, runs the measures one after another and prints their rows as a single
 * table. A measure gets a freshly started app and answers named values. One that throws is logged,
 * leaves a row marked as failed and sets the exit code, while the others still run.
 */
import { type App, startApp } from '../tests/app'
import buildApp from '../tests/buildApp'
import { measureContacts } from './bench/contacts'
import { measureConversations } from './bench/conversations'
import { measureDesign } from './bench/design'
import { measureGatewayFiles } from './bench/files'
import { measureFramework } from './bench/framework'
import { measureHome } from './bench/home'
import { measureKit } from './bench/kit'
import { measureLibrary } from './bench/library'
import { measureLists } from './bench/lists'
import type { Measurement } from './bench/measurement'
import { measureOpacity } from './bench/opacity'
import { measureOrganisation } from './bench/organisation'
import { measurePad } from './bench/pad'
import { measurePictures } from './bench/pictures'
import { measureRecords } from './bench/records'
import { measureReport } from './bench/report'
import { measureSharedLink } from './bench/sharedLink'
import { measureThemes } from './bench/themes'
import { measureTrace } from './bench/trace'
import { measureUpload } from './bench/upload'
import { measureViewer } from './bench/viewer'

/**
 * Run and printed in this order. The name of the function itself shows in the progress line and,
 * after a failure, in the table.
 */
const measures: ((app: App) => Promise<Measurement[]>)[] = [
  measureFramework,
  measureTrace,
  measureKit,
  measureRecords,
  measureLists,
  measureContacts,
  measureLibrary,
  measureConversations,
  measureOrganisation,
  measureReport,
  measureGatewayFiles,
  measureUpload,
  measureViewer,
  measureDesign,
  measurePad,
  measurePictures,
  measureThemes,
  measureOpacity,
  measureHome,
  measureSharedLink,
]

await buildApp()
const rows: Measurement[] = []
// Each with a browser and a gateway of its own, so that none pays for what another left.
for (const [index, measure] of measures.entries()) {
  console.log(`${index + 1}/${measures.length} ${measure.name}`)
  // This stands outside the `try`: an app that doesn't start ends the whole run.
  const app = await startApp('trial')
  try {
    // Rows are added once the measure has finished, so one that fails halfway leaves its failed
    // row and no others.
    rows.push(...(await measure(app)))
  } catch (error) {
    // The others took many minutes.
    console.error(error)
    rows.push({ name: measure.name, value: 'failed' })
    // Unlike `process.exit`, this lets the loop and the table finish before the command ends with
    // 1.
    process.exitCode = 1
  } finally {
    await app.close()
  }
}
// Names become the keys of an object, so of two measurements with the same name the later one
// shows.
console.table(Object.fromEntries(rows.map(({ name, value }) => [name, value])))
