import { type ChildProcess, fork } from 'node:child_process'
import { fileURLToPath } from 'node:url'
import { Turns } from './Turns'

/** A file may be made to take hours, or to end the process that reads it. */
const timeLimit = 30_000
/** A task that is as good as done is kept for the next who asks. */
const patience = 1000

/**
 * Processes that read foreign files, each one at a time, so that the gateway itself neither waits for them nor ends
 * with them. Their script answers each message with `result` or `failure`. As it starts without the loader for
 * TypeScript, it is plain JavaScript.
 */
export class WorkerPool {
  private readonly idle: ChildProcess[] = []
  private readonly turns: Turns

  constructor(
    private readonly script: URL,
    size: number,
  ) {
    this.turns = new Turns(size)
  }

  /** `left` tells that nobody waits for the result any longer. */
  run(task: object, left?: AbortSignal): Promise<unknown> {
    return this.turns.take(
      () => this.work(task, left),
      () => !left?.aborted,
    )
  }

  private work(task: object, left?: AbortSignal): Promise<unknown> {
    const worker = this.idle.pop() ?? this.startWorker()
    const stop = () => void worker.kill('SIGKILL')
    let timer = setTimeout(stop, timeLimit)
    const hurry = () => {
      clearTimeout(timer)
      timer = setTimeout(stop, patience)
    }
    left?.addEventListener('abort', hurry)
    return new Promise((resolve, reject) => {
      const end = () => {
        clearTimeout(timer)
        left?.removeEventListener('abort', hurry)
        worker.off('message', onMessage).off('exit', onExit)
      }
      const onMessage = ({ failure, result }: { failure?: string; result?: unknown }) => {
        end()
        this.idle.push(worker)
        if (failure) reject(new Error(failure))
        else resolve(result)
      }
      const onExit = () => {
        end()
        reject(new Error('The file took too much time or memory.'))
      }
      worker.on('message', onMessage).on('exit', onExit)
      worker.send(task)
    })
  }

  private startWorker() {
    const worker = fork(fileURLToPath(this.script), {
      execArgv: ['--max-old-space-size=1024'],
      serialization: 'advanced',
    })
    // It ends by itself when the gateway does.
    worker.unref()
    worker.channel?.unref()
    worker.on('error', (error) => console.error('A process for files failed:', error))
    worker.once('exit', () => {
      const index = this.idle.indexOf(worker)
      if (index >= 0) this.idle.splice(index, 1)
    })
    return worker
  }
}
