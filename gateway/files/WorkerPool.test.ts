/*
 * Runs real worker processes from a tiny script in a temporary folder, to see what becomes of
 * tasks whose process dies, hangs or is no longer wanted. The script answers with the names that
 * its process has had so far, so an answer also tells a fresh process from a used one.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, it } from 'vitest'
import { WorkerPool } from './WorkerPool'

const folder = mkdtempSync(join(tmpdir(), 'workers-'))
afterAll(() => rmSync(folder, { recursive: true }))

const script = join(folder, 'worker.mjs')
writeFileSync(
  script,
  `const begun = []
   process.on('message', ({ name }) => {
     begun.push(name)
     if (name === 'fatal') process.kill(process.pid, 'SIGKILL')
     if (name !== 'endless') process.send({ result: begun })
   })
   process.on('disconnect', () => process.exit())`,
)

it('outlives what ends a worker, and stops what nobody waits for', async () => {
  const workers = new WorkerPool(script, 1)
  const run = (name: string, left?: AbortSignal) => workers.run({ name }, left)
  expect(await run('one')).toEqual(['one'])
  // With one worker, 'two' waits until 'fatal' has ended. The answer ['two'], without 'one', shows
  // that a new process gave it.
  const fatal = run('fatal')
  const next = run('two')
  await expect(fatal).rejects.toThrow('too much')
  expect(await next).toEqual(['two'])

  const leaving = new AbortController()
  const left = [run('endless', leaving.signal), run('three', leaving.signal)].map((task) =>
    task.catch(String),
  )
  const last = run('four')
  leaving.abort()
  expect(await last).toEqual(['four'])
  expect((await Promise.all(left))[1]).toContain('AbortError')
})

it('lets a slow file hold one worker at a time, and gives it up for a while', async () => {
  const workers = new WorkerPool(script, 2, 2000)
  const run = (name: string, task: object = {}) => workers.run({ name, ...task })
  // They name the same file, so they take turns. 'endless' is killed after 2000 ms, 'slow#0' then
  // rests, and the other two are refused.
  const slow = ['endless', 'again', 'and again'].map((name) => run(name, { source: 'slow' }).catch(String))
  expect(await run('other', { source: 'quick' })).toEqual(['other'])
  // None of the later ones has reached a worker, which would have answered it.
  for (const failure of await Promise.all(slow)) expect(failure).toContain('too much')
  await expect(run('later', { source: 'slow' })).rejects.toThrow('too much')
  expect(await run('another page', { source: 'slow', page: 2 })).toContain('another page')
})
