/*
 * Counts the pages of the design file that a task names as source, apart from the gateway's own
 * work.
 */
import { readFile } from 'node:fs/promises'
import { countPages } from '../../src/design/countPages.mjs'
import { answerTasks } from '../files/worker.mjs'

answerTasks(async (/** @type {{ source: string }} */ { source }) =>
  countPages(await readFile(source, 'utf8')),
)
