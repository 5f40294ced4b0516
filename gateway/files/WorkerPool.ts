import { type ChildProcess, fork } from 'node:child_process'
import { Turns, TurnsByKey } from './Turns'

/** A task that is as good as done is kept for the next who asks. */
const patience = 1000
/** How long nobody tries again what was given up. */
const rest = 10 * 60_000

/** What the pool itself has to know of one. */
interface Task {
  /** The file that it reads. */
  source?: string
  /** Of a document. */
  page?: number
}

interface Worker {
  process: ChildProcess
  /** The file of its last task, which it may still have open. */
  source?: string
}

/**
 * Processes that read foreign files, each one at a time, so that the gateway itself neither waits for them nor ends
 * with them. Their script answers each message with `result` or `failure`. As it starts without the loader for
 * TypeScript, it is plain JavaScript.
 *
 * A file has one of them at a time, so that whoever asks for much of a slow one leaves the others to everybody else.
 */
export class WorkerPool {
  private readonly idle: Worker[] = []
  private readonly turns: Turns
  private readonly turnsOfFiles = new TurnsByKey()
  /** What took too much, with the time until which it rests. */
  private readonly givenUp = new Map<string, number>()

  constructor(
    private readonly script: string,
    size: number,
    /** Of one task, in ms: a file may be made to take hours. */
    private readonly timeLimit = 10_000,
  ) {
    this.turns = new Turns(size)
  }

  /** `left` tells that nobody waits for the result any longer. */
  async run<T extends object>(task: T & Task, left?: AbortSignal): Promise<unknown> {
    const work = () => {
      if (this.isResting(task)) throw tooMuch()
      return this.turns.take(() => this.work(task, left), left)
    }
    const { source } = task
    return source === undefined ? work() : this.turnsOfFiles.take(source, work, left)
  }

  private isResting(task: Task) {
    const now = Date.now()
    for (const [name, end] of this.givenUp) if (end <= now) this.givenUp.delete(name)
    return this.givenUp.has(nameOf(task))
  }

  private work(task: Task, left?: AbortSignal): Promise<unknown> {
    const worker = this.takeWorker(task.source)
    const { process } = worker
    const stop = () => void process.kill('SIGKILL')
    let timer = setTimeout(stop, this.timeLimit)
    const hurry = () => {
      clearTimeout(timer)
      timer = setTimeout(stop, patience)
    }
    left?.addEventListener('abort', hurry)
    return new Promise((resolve, reject) => {
      const end = () => {
        clearTimeout(timer)
        left?.removeEventListener('abort', hurry)
        process.off('message', onMessage).off('exit', onExit)
      }
      const onMessage = ({ failure, result }: { failure?: string; result?: unknown }) => {
        end()
        if (!process.killed) this.idle.push(worker)
        if (failure) reject(new Error(failure))
        else resolve(result)
      }
      const onExit = () => {
        end()
        if (task.source !== undefined && !left?.aborted) this.givenUp.set(nameOf(task), Date.now() + rest)
        reject(tooMuch())
      }
      process.on('message', onMessage).on('exit', onExit)
      process.send(task)
    })
  }

  /** The one that knows the file, if it is idle. */
  private takeWorker(source?: string): Worker {
    const known = this.idle.findIndex((worker) => worker.source === source)
    const [worker = this.startWorker()] = this.idle.splice(known, 1)
    worker.source = source
    return worker
  }

  private startWorker(): Worker {
    const process = fork(this.script, {
      execArgv: ['--max-old-space-size=1024'],
      serialization: 'advanced',
    })
    const worker = { process }
    // It ends by itself when the gateway does.
    process.unref()
    process.channel?.unref()
    process.on('error', (error) => console.error('A process for files failed:', error))
    process.once('exit', () => {
      const index = this.idle.indexOf(worker)
      if (index >= 0) this.idle.splice(index, 1)
    })
    return worker
  }
}

/** One page of a document may be slow and the others not. */
const nameOf = ({ source, page = 0 }: Task) => `${source}#${page}`

const tooMuch = () => new Error('The file took too much time or memory.')
