import SparkMD5 from 'spark-md5'
import { openDatabase } from './database'

export type Folder = '_doc/' | '_downloads/'

export interface StoredFile {
  path: string
  /** The file's own name, which may hold what a path may not. */
  name: string
  content: Blob
  savedAt: number
  /** The file's own date, as far as it has one. */
  modifiedAt?: number
  /** Another one whenever the content changes. */
  revision: string
}

const ROOT = 'file:///'

/** The last dot and what follows, where that is a plain extension. */
function suffixOf(name: string): string {
  return /\.[A-Za-z0-9]+$/.exec(name)?.[0] ?? ''
}

export const lastSegment = (path: string) => path.split(/[\\/]/).pop()!

/**
 * The relative form ("_doc/…") of any form. Lists of addresses travel joined by commas and inside `url()`,
 * so a segment with other characters than these is replaced by its digest, always the same one.
 */
export function toRelativePath(path: string): string {
  return path
    .replace(/^file:\/\//, '')
    .split('/')
    .filter((segment) => segment && segment !== '.' && segment !== '..')
    .map((segment) => (/^[\w.-]+$/.test(segment) ? segment : SparkMD5.hash(segment) + suffixOf(segment)))
    .join('/')
}

export function toFileAddress(path: string): string {
  return ROOT + toRelativePath(path)
}

/** "/_doc/…": the address without its scheme. */
export function toAbsolutePath(path: string): string {
  return `/${toRelativePath(path)}`
}

export const isFileAddress = (address: string) => address.startsWith('file:')
export const isWebAddress = (address: string) => /^https?:/.test(address)

export function fileRecord(path: string, name: string, content: Blob, modifiedAt?: number): StoredFile {
  const savedAt = Date.now()
  return { path, name, content, savedAt, modifiedAt, revision: `${savedAt}-${Math.random()}` }
}

export interface SaveOptions {
  /** A file at this path is replaced, unless `isKeepingOthers`. Without one the new file gets a free path. */
  path?: string
  isKeepingOthers?: boolean
  folder?: Folder
  /** The file's own name. */
  name?: string
}

/**
 * The bytes themselves. In a private window the store would only refer to the person's own file,
 * and lose the content as soon as he changes or deletes that.
 */
function copyOf(file: File): Promise<Blob> {
  return new Response(file.stream(), { headers: { 'Content-Type': file.type } }).blob()
}

/** Answers the address: the path in it may differ from the one asked for. */
export async function saveFile(content: Blob, options: SaveOptions = {}): Promise<string> {
  const { path: wanted = '', folder = '_doc/', isKeepingOthers = !wanted } = options
  const name = lastSegment(options.name || (content instanceof File && content.name) || wanted)
  const copy = content instanceof File ? await copyOf(content) : content
  const { store, done } = (await openDatabase()).transaction('files', 'readwrite')
  let path = toRelativePath(wanted) || `${folder}${Date.now()}${suffixOf(name)}`
  if (isKeepingOthers) path = await freePath(path, store)
  const modifiedAt = content instanceof File ? content.lastModified : undefined
  await Promise.all([store.put(fileRecord(path, name || lastSegment(path), copy, modifiedAt)), done])
  return ROOT + path
}

/** The path itself, or with "-1", "-2" … before its suffix where another file has it. */
async function freePath(
  path: string,
  store: { getKey(path: string): Promise<string | undefined> },
): Promise<string> {
  const suffix = suffixOf(path)
  let free = path
  for (let count = 1; (await store.getKey(free)) !== undefined; count++) {
    free = `${path.slice(0, path.length - suffix.length)}-${count}${suffix}`
  }
  return free
}

async function find(path: string): Promise<StoredFile> {
  const relative = toRelativePath(path)
  const stored = await (await openDatabase()).get('files', relative)
  if (!stored) throw new Error(`文件不存在: ${relative}`)
  return stored
}

export async function fileExists(path: string): Promise<boolean> {
  return (await (await openDatabase()).getKey('files', toRelativePath(path))) !== undefined
}

export async function readFile(path: string): Promise<File> {
  const { name, content, savedAt, modifiedAt = savedAt } = await find(path)
  return new File([content], name, { type: content.type, lastModified: modifiedAt })
}

/** Creates a missing file. */
export async function appendText(path: string, text: string): Promise<string> {
  const { store, done } = (await openDatabase()).transaction('files', 'readwrite')
  const relative = toRelativePath(path)
  const present = await store.get(relative)
  const content = new Blob(present ? [present.content, text] : [text], {
    type: present?.content.type || 'text/plain',
  })
  const name = present?.name ?? lastSegment(path)
  await Promise.all([store.put(fileRecord(relative, name, content)), done])
  return ROOT + relative
}

export async function removeFile(path: string): Promise<void> {
  await (await openDatabase()).delete('files', toRelativePath(path))
}

const DIGEST_SLICE = 256 * 1024

/** The MD5 of a content of any size. Only a slice at a time is in memory. */
export async function digestOf(content: Blob): Promise<string> {
  const digest = new SparkMD5.ArrayBuffer()
  for (let start = 0; start < content.size; start += DIGEST_SLICE) {
    digest.append(await content.slice(start, start + DIGEST_SLICE).arrayBuffer())
  }
  return digest.end()
}

export function readDataUrl(content: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(content)
  })
}

const objectUrls = new Map<string, { revision: string; url: string }>()

/**
 * An address that elements can draw: an object URL for a local file, any other address unchanged.
 * An object URL opened as a page would run there as one of the app's own, so only pictures without
 * script, sounds and videos keep their type; an SVG becomes a data address, which has no origin.
 */
export async function drawableUrl(address: string): Promise<string> {
  if (!isFileAddress(address)) return address
  const { path, name, content, revision } = await find(address)
  if (content.type.includes('svg') || /\.svg$/i.test(name)) {
    return readDataUrl(new Blob([content], { type: 'image/svg+xml' }))
  }
  const present = objectUrls.get(path)
  if (present?.revision === revision) return present.url
  if (present) URL.revokeObjectURL(present.url)
  const isHarmless = /^(image|audio|video)\/[\w.-]+$/.test(content.type)
  const url = URL.createObjectURL(
    new Blob([content], { type: isHarmless ? content.type : 'application/octet-stream' }),
  )
  objectUrls.set(path, { revision, url })
  return url
}
