import dayjs from 'dayjs'
import SparkMD5 from 'spark-md5'
import { type PageBlocks, readPageBlocks } from '@/design/pageBlocks'
import { registries } from '@/framework/registries'
import {
  fileExists,
  isWebAddress,
  lastSegment,
  readDataUrl,
  readFile,
  saveFile,
  toAbsolutePath,
  toRelativePath,
} from '@/phone/files'
import { compressPicture } from '@/phone/pictures'
import type { MediaUploadStatus } from './upload/mediaReports'

export type Progress = (doneSize: number, totalSize: number) => void
export type MediaProgress = (
  status: MediaUploadStatus,
  uploadedSize: number,
  totalSize: number,
  /** A whole number as text; 0 while the size is not known. */
  percent: string | 0,
) => void

export interface ParsedFileName {
  name: string
  /** Lower case. */
  type: string
  nameWithoutSuffix: string
}

export interface RemoteFile {
  /** Fetched again, since what is here may be damaged. */
  isFresh?: boolean
  /** Tells the file from all others; without one its whole address does. */
  etag?: string
  /** The file's own name, with which it is listed and saved; by default the one in the address. */
  name?: string
  /** By default that of the name. */
  suffix?: string
  process?: Progress
}

/** Kinds of material files, with the label of cards and the longer one of lists. */
const FILE_TYPES: Record<string, [short: string | undefined, view: string]> = {
  ol: ['电子册', '电子册'],
  qol: [undefined, '电子册'],
  pdf: ['PDF', 'PDF'],
  xls: ['EXCEL', 'EXCEL'],
  xlsx: ['EXCEL', 'EXCEL'],
  ppt: ['PPT', 'PPT'],
  pptx: ['PPT', 'PPTX'],
  doc: ['WORD', 'DOC'],
  docx: ['WORD', 'DOCX'],
  mp4: ['短视频', '短视频'],
  mov: ['短视频', '短视频'],
}
const PICTURES = ['jpg', 'jpeg', 'png', 'gif', 'bmp', 'webp', 'tiff']
const VIDEOS = ['mp4', 'mov', 'wav', 'flv', 'm4v']
const AUDIOS = ['mp3', 'wma', 'm4a']

const COPY_QUALITY = 0.2

const endsIn = (name: string | undefined, suffixes: string[]) =>
  suffixes.some((suffix) => name?.endsWith(`.${suffix}`))
const withoutQuery = (url: string) => url.split('?', 1)[0]
/** Names come from outside, so only a plain extension gets into a path. */
export const plainSuffix = (name: string) => /\.([A-Za-z0-9]+)[^.]*$/.exec(lastSegment(name))?.[1] ?? ''

/**
 * What both programs do with files. Their two cached downloads have each other's names, so code for both
 * calls `fetchFile`.
 */
export abstract class FileBase {
  getFileTypeCn(fileType?: string): string | undefined {
    return fileType ? FILE_TYPES[fileType.toLowerCase()]?.[0] : ''
  }

  getFileTypeView(fileType?: string): string {
    return fileType ? (FILE_TYPES[fileType.toLowerCase()]?.[1] ?? '文件') : ''
  }

  isPicFile(url?: string): boolean {
    return endsIn(url?.toLowerCase(), PICTURES)
  }

  isVideoFile(url?: string): boolean {
    return endsIn(url?.toLowerCase(), VIDEOS)
  }

  isAudioFile(url?: string): boolean {
    return endsIn(url?.toLowerCase(), AUDIOS)
  }

  isPicFormat(format: string): boolean {
    return PICTURES.includes(format)
  }

  isVideoFormat(format: string): boolean {
    return VIDEOS.includes(format)
  }

  isAudioFormat(format: string): boolean {
    return AUDIOS.includes(format)
  }

  /** Takes the name in lower case. */
  isValidFile(url?: string): boolean {
    return endsIn(
      url,
      Object.keys(FILE_TYPES).filter((type) => FILE_TYPES[type][0]),
    )
  }

  convertFileSize(size?: number): string {
    if (!size) return '0KB'
    if (size < 1024) return `${size}B`
    if (size < 1024 ** 2) return `${(size / 1024).toFixed(2)}KB`
    if (size < 1024 ** 3) return `${(size / 1024 ** 2).toFixed(2)}MB`
    return `${(size / 1024 ** 3).toFixed(2)}GB`
  }

  parseFileName(url?: string): ParsedFileName | undefined {
    if (!url) return undefined
    const name = withoutQuery(url).split('/').pop()!
    const dot = name.lastIndexOf('.')
    if (dot < 0) return { name, type: '', nameWithoutSuffix: name }
    return { name, type: name.slice(dot + 1).toLowerCase(), nameWithoutSuffix: name.slice(0, dot) }
  }

  getFileSuffix(filename?: string): string {
    return filename?.includes('.') ? filename.split('.').pop()! : ''
  }

  /** Unlike `getFileSuffix`, answers a name without a dot whole. */
  getFileNameSuffix(filename?: string): string {
    return filename?.split('.').pop() ?? ''
  }

  md5(text: string): string {
    return SparkMD5.hash(text)
  }

  get uuid(): string {
    let seed = Date.now()
    return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (place) => {
      const digit = Math.floor((seed + Math.random() * 16) % 16)
      seed = Math.floor(seed / 16)
      return (place === 'x' ? digit : (digit & 3) | 8).toString(16)
    })
  }

  async fileIsExist(path: string): Promise<void> {
    if (!(await fileExists(path))) throw undefined
  }

  async getFileFullPath(path: string): Promise<string> {
    await this.fileIsExist(path)
    return toAbsolutePath(path)
  }

  async getFileDataUrl(path: string): Promise<string> {
    return readDataUrl(await readFile(path))
  }

  async url2Data(url?: string): Promise<string | undefined> {
    if (!url) return undefined
    return this.getFileDataUrl(isWebAddress(url) ? await this.fetchFile(url) : url)
  }

  /** Replaces an earlier file of that name. An empty text writes nothing. */
  async saveAsFile(content?: string | Blob, filename = this.uuid): Promise<string | undefined> {
    if (!content) return undefined
    const file = typeof content === 'string' ? new Blob([content], { type: 'text/plain' }) : content
    return saveFile(file, { path: `_doc/${lastSegment(filename)}` })
  }

  async getTextFromUrl(url: string): Promise<string> {
    return (await readFile(isWebAddress(url) ? await this.fetchFile(url) : url)).text()
  }

  async zipImage(url: string): Promise<string> {
    const copy = await compressPicture(await readFile(url), { quality: COPY_QUALITY })
    const suffix = plainSuffix(url)
    const path = `_doc/${Date.now()}${this.md5(url)}${suffix && `.${suffix}`}`
    return saveFile(copy, { path, isKeepingOthers: true })
  }

  /** The relative path of a remote file, which is fetched only once. Rejects without a value. */
  async fetchFile(url: string, file: RemoteFile = {}): Promise<string> {
    const { etag = '', process } = file
    const name = file.name || this.parseFileName(url)!.name
    const cachedName = `${lastSegment(etag || this.md5(url))}.${file.suffix ?? plainSuffix(name)}`
    const path = `_downloads/${cachedName}`
    const { download, forgetDownload } = await import('@/phone/downloader')
    if (file.isFresh) await forgetDownload(url, path)
    else if (await fileExists(path)) return toRelativePath(path)
    const options = {
      filename: path,
      etag,
      simpleName: etag ? cachedName : name,
      createTime: dayjs().format('YYYY.MM.DD'),
    }
    const onProgress = typeof process === 'function' ? process : undefined
    try {
      return (await download(url, options, { name, onProgress })).filename
    } catch {
      throw undefined
    }
  }

  protected async fetchPath(url?: string, relative = false): Promise<string | undefined> {
    if (!url) return undefined
    const path = await this.fetchFile(url)
    return relative ? path : toAbsolutePath(path)
  }

  /** Pictures go into the media library too, unless told otherwise. Callers tell the reports apart by `tag`. */
  uploadImage(
    files: string | string[],
    process?: MediaProgress | null,
    success?: ((status: MediaUploadStatus, url: string) => void) | null,
    error?: ((status: MediaUploadStatus, message?: string) => void) | null,
    tag = '',
    folder = 'material',
    isSaveToResource = true,
  ): void {
    const addresses = typeof files === 'string' ? files.split(',') : files
    const request = {
      ownerGid: this.ownerGid,
      tag,
      folder,
      files: addresses.map((url) => ({ url, tag: url, type: 'image' as const })),
      isSaveToResource: isSaveToResource ? ('1' as const) : ('0' as const),
    }
    const report = (status: MediaUploadStatus) => {
      if (status.status === '-1') error?.(status, status.errormessage)
      else if (status.status === '3') success?.(status, status.url!)
      else reportProgress(status, process)
    }
    import('./upload/mediaReports').then(
      ({ uploadImages }) => uploadImages(request, report),
      () => request.files.forEach(({ tag }) => report(notSent(tag))),
    )
  }

  /** For a single picture. Resolves with its public address. */
  storeImage(address: string, folder?: string, isSaveToResource?: boolean): Promise<string> {
    return new Promise((resolve, reject) =>
      this.uploadImage(
        [address],
        null,
        (_status, url) => resolve(url),
        (_status, errorMessage) => reject({ errorMessage }),
        '',
        folder,
        isSaveToResource,
      ),
    )
  }

  uploadVideo(
    files: (string | { url: string; duration?: number | string })[] | undefined,
    process?: MediaProgress | null,
    /** Gets the local address; the stored video stands in the status. */
    success?: ((status: MediaUploadStatus, url: string) => void) | null,
    error?: ((status: MediaUploadStatus, message?: string) => void) | null,
    tag = '',
  ): void {
    if (!files?.length) return
    const items = files.map((file) => {
      const { url, duration } = typeof file === 'string' ? { url: file } : file
      return { url, tag: url, duration: String(duration || 1) }
    })
    const request = { ownerGid: this.ownerGid, tag, files: JSON.stringify(items) }
    const report = (status: MediaUploadStatus) => {
      if (status.status === '-1') error?.(status, status.errormessage)
      else if (status.status === '3') success?.(status, status.tag)
      else reportProgress(status, process)
    }
    import('./upload/mediaReports').then(
      ({ uploadVideos }) => uploadVideos(request, report),
      () => items.forEach(({ tag }) => report(notSent(tag))),
    )
  }

  private get ownerGid(): string {
    return String(registries.context.getCurrentGroupId() ?? '')
  }

  /** Sends a local file to an address that already has a query. Any answer but 200 rejects with false. */
  async _upload(
    uploadUrl: string,
    imageUrl: string,
    code: string,
    process?: Progress,
    data: Record<string, string | number> = {},
  ): Promise<unknown> {
    const file = await readFile(imageUrl)
    const { uploadForm } = await import('@/phone/uploader')
    const answer = await uploadForm({
      url: `${uploadUrl}&etag=${code}`,
      fields: { ...data, file },
      onProgress: typeof process === 'function' ? process : undefined,
    }).catch(() => {
      throw false
    })
    return answer ? (JSON.parse(answer) as unknown) : { filename: imageUrl, status: 'success' }
  }

  upload(
    uploadUrl: string,
    imageUrl: string,
    process?: Progress,
    data?: Record<string, string | number>,
  ): Promise<unknown> {
    return this._upload(uploadUrl, imageUrl, '', process, data)
  }

  parseMaterialContent(content: string | { data: string }): PageBlocks {
    return readPageBlocks(typeof content === 'string' ? content : content.data)
  }
}

/** The code that sends could not be fetched. */
const notSent = (tag: string): MediaUploadStatus => ({ tag, status: '-1', errormessage: '上传失败' })

function reportProgress(status: MediaUploadStatus, process?: MediaProgress | null): void {
  const { uploadedSize = 0, totalSize = 0 } = status
  process?.(
    status,
    uploadedSize,
    totalSize,
    totalSize > 0 ? ((uploadedSize / totalSize) * 100).toFixed(0) : 0,
  )
}
