import { createHash, randomUUID } from 'node:crypto'
import { createWriteStream, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { mkdir, rename, rm, stat } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import type { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { Failure } from '../failure'

/** A file whose bytes have arrived, but that nobody can fetch yet. */
export interface ReceivedFile {
  path: string
  size: number
  md5: string
}

/** A file that is being made, for everybody who has asked for it. */
interface Making {
  result: Promise<string>
  waiting: number
  /** Tells the maker that all of them have left. */
  left: AbortController
}

/** Keeps files by keys such as "material/1001/<md5>.pdf", and pictures that are made from them. */
export class FileStore {
  private readonly incoming: string
  private readonly making = new Map<string, Making>()

  constructor(
    readonly folder: string,
    /** Of one file, in bytes. */
    readonly uploadLimit: number,
  ) {
    this.incoming = join(folder, 'incoming')
    rmSync(this.incoming, { recursive: true, force: true })
    mkdirSync(this.incoming, { recursive: true })
  }

  /** A path for something unfinished; the next start clears it away. */
  temporaryPath(name: string = randomUUID()): string {
    return join(this.incoming, name)
  }

  /** Reads all of it, also beyond the limit: a sender that is cut off would never hear why. */
  async receive(content: Readable, limit = this.uploadLimit): Promise<ReceivedFile> {
    const path = this.temporaryPath()
    const digest = createHash('md5')
    let size = 0
    async function* measure(chunks: AsyncIterable<Buffer>) {
      for await (const chunk of chunks) {
        size += chunk.length
        if (size > limit) continue
        digest.update(chunk)
        yield chunk
      }
    }
    try {
      await pipeline(content, measure, createWriteStream(path))
      if (size > limit) throw new Failure('文件过大', '413')
      return { path, size, md5: digest.digest('hex') }
    } catch (error) {
      await this.drop(path)
      throw error
    }
  }

  async keep(path: string, key: string) {
    const target = this.pathOf(key)
    await mkdir(dirname(target), { recursive: true })
    await rename(path, target)
  }

  /** For content that is made on the spot and small: everything else waits meanwhile. */
  write(key: string, content: string | Uint8Array) {
    const target = this.pathOf(key)
    mkdirSync(dirname(target), { recursive: true })
    writeFileSync(target, content)
  }

  /** For small files that are there for certain. */
  read(key: string): Buffer {
    return readFileSync(this.pathOf(key))
  }

  drop(path: string) {
    return rm(path, { recursive: true, force: true })
  }

  /** Answers the path of a stored file. */
  async find(key: string): Promise<string | undefined> {
    if (!isKey(key)) return undefined
    const path = this.pathOf(key)
    const isFile = await stat(path).then(
      (found) => found.isFile(),
      () => false,
    )
    return isFile ? path : undefined
  }

  /** Answers the path of what `make` has made under this name before. */
  async findMade(name: string): Promise<string | undefined> {
    const path = join(this.folder, 'made', name)
    return stat(path).then(
      () => path,
      () => undefined,
    )
  }

  /**
   * Makes a file when it is first asked for and keeps it. Who asks meanwhile waits for the same one, and when the last
   * of them has left, `write` may stop.
   */
  async make(
    name: string,
    write: (path: string, left: AbortSignal) => Promise<unknown>,
    caller?: AbortSignal,
  ): Promise<string> {
    const made = await this.findMade(name)
    if (made) return made

    const target = join(this.folder, 'made', name)
    const making = this.making.get(target) ?? this.startMaking(target, write)
    making.waiting++
    const leave = () => {
      if (--making.waiting) return
      this.forget(target, making)
      making.left.abort()
    }
    if (caller?.aborted) leave()
    else caller?.addEventListener('abort', leave, { once: true })
    return making.result
  }

  private startMaking(target: string, write: (path: string, left: AbortSignal) => Promise<unknown>): Making {
    const left = new AbortController()
    const result = this.makeFile(target, (path) => write(path, left.signal))
    const making = { result, waiting: 0, left }
    this.making.set(target, making)
    const end = () => this.forget(target, making)
    result.then(end, end)
    return making
  }

  /** Somebody else may be making it again by now. */
  private forget(target: string, making: Making) {
    if (this.making.get(target) === making) this.making.delete(target)
  }

  private async makeFile(target: string, write: (path: string) => Promise<unknown>) {
    const path = this.temporaryPath()
    try {
      await write(path)
      await mkdir(dirname(target), { recursive: true })
      await rename(path, target)
      return target
    } catch (error) {
      await this.drop(path)
      throw error
    }
  }

  private pathOf(key: string) {
    if (!isKey(key)) throw new Error('This is no key of the file store.')
    return join(this.folder, 'objects', key)
  }
}

/** Keys come from addresses, where "..", a backslash or a hidden file could lead out of the folder. */
const isKey = (key: string) => key.split('/').every((part) => /^[^.\\:\0][^\\:\0]*$/.test(part))
