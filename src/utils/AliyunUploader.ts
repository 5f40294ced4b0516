import SparkMD5 from 'spark-md5'
import { registries } from '@/framework/registries'
import { digestOf, readFile } from '@/phone/files'
import { pickFromGallery } from '@/phone/media/gallery'
import type { SizeProgress } from './upload/answers'
import type { OssPolicy } from './upload/objects'
import type { VideoGrant } from './upload/videos'

/** The error record of a request, or a failure of the phone. */
export interface UploadError {
  code?: number
  message?: string
  errorCode?: unknown
  errorMessage?: string
}

export interface UploadCallbacks {
  /** Called with the file, and again without one when its bytes begin to travel to the object store. */
  onStart?: (file?: File) => void
  /** The second value is the file's MD5, or the id of a video. An unchanged text comes without a file. */
  onSuccess?: (file: File | undefined, etag: string) => void
  /** Videos only. */
  onProcess?: (uploadedSize: number, totalSize: number) => void
  error?: (error: UploadError) => void
  url?: string
  authComplate?: unknown
}

type FileListener = ((file: File, path: string) => void) | null

const GALLERY_PICTURES = ['jpg', 'jpeg', 'bmp', 'gif', 'png']

const suffixOf = (name: string) => name.split('.').pop()!
const isVideo = (name: string) => name.toLowerCase().endsWith('.mp4')
const messageOf = (failure: unknown) =>
  typeof failure === 'string'
    ? failure
    : ((failure as UploadError)?.errorMessage ?? (failure as UploadError)?.message ?? '')

/** Everything is reported through the callbacks, so the results of uploads never settle. */
const pending = () => new Promise<never>(() => {})

/**
 * Puts a file, a video or the text of a designed material into the maker's storage, for callers who listen to
 * callbacks; `Uploads` answers with promises. One instance serves one upload.
 */
export class AliyunUploader implements UploadCallbacks {
  onStart: UploadCallbacks['onStart']
  onSuccess: UploadCallbacks['onSuccess']
  onProcess: UploadCallbacks['onProcess']
  error: UploadCallbacks['error']
  url: UploadCallbacks['url']
  authComplate: UploadCallbacks['authComplate']

  /** Replaces all callbacks; one that is missing is cleared. */
  init(options?: UploadCallbacks): this {
    if (options) {
      const { onStart, onSuccess, onProcess, error, url, authComplate } = options
      Object.assign(this, { onStart, onSuccess, onProcess, error, url, authComplate })
    }
    return this
  }

  private fail(failure: unknown): void {
    this.error?.({ code: -1, message: messageOf(failure) })
  }

  /** Without a path, the person picks a picture or video. `editEtag` is the MD5 of the file that this one replaces. */
  upload(fileSelectListener?: FileListener, filePath?: string, editEtag?: string): Promise<never> {
    if (filePath) void this.uploadPath(filePath, fileSelectListener, editEtag)
    else void this.uploadPick(fileSelectListener)
    return pending()
  }

  private async uploadPath(path: string, listener?: FileListener, editEtag?: string): Promise<void> {
    let file: File
    try {
      file = await readFile(path)
    } catch (failure) {
      await registries.util.ui.alert(messageOf(failure))
      return this.fail(failure)
    }
    listener?.(file, path)
    await (isVideo(file.name) ? this.sendVideo(file) : this.sendFile(file, editEtag))
  }

  private async uploadPick(listener?: FileListener): Promise<void> {
    let path: string
    let file: File
    try {
      ;[path] = await pickFromGallery({ isMultiple: false })
      file = await readFile(path)
    } catch (failure) {
      return this.error?.(failure as UploadError)
    }
    const suffix = suffixOf(file.name)
    if (isVideo(file.name)) {
      listener?.(file, path)
      await this.sendVideo(file)
    } else if (file.name.includes('.') && GALLERY_PICTURES.includes(suffix.toLowerCase())) {
      listener?.(file, path)
      await this.sendFile(file)
    } else if (suffix) {
      this.fail(`不支持格式${suffix.toUpperCase()}文件`)
    }
  }

  private async sendFile(file: File, editEtag?: string): Promise<void> {
    let etag: string
    try {
      etag = await this.fileMd5(file)
    } catch (failure) {
      return this.fail(failure)
    }
    if (etag === editEtag) return this.onSuccess?.(file, etag)
    this.onStart?.(file)
    await this.imageUpload(file, etag, await this.imageAuth(file.name, etag, file.size, editEtag))
  }

  private async sendVideo(file: File): Promise<void> {
    const video = await this.getFile(file)
    this.onStart?.(video)
    let grant: VideoGrant
    try {
      grant = await this.getVideoPickAuth(file.name, file.size)
    } catch (failure) {
      return this.fail(failure)
    }
    await this.videoUpload(video, grant.videoId, grant.uploadAuth, grant.uploadAddress)
  }

  async uploadOl(olText: string, editEtag?: string): Promise<void> {
    const etag = this.getMd5ByText(olText)
    if (etag === editEtag) return this.onSuccess?.(undefined, etag)
    const file = this.convertStringToBlob(olText)
    this.onStart?.(file)
    await this.ravuVodudo(file, etag, await this.imageAuth(file.name, etag, file.size, editEtag))
  }

  uploadByBlob(_fileSelectListener?: FileListener, _blob?: Blob, _editEtag?: string): Promise<never> {
    return pending()
  }

  uploadCover(): void {}

  getMd5ByText(text: string): string {
    return SparkMD5.hash(text)
  }

  fileMd5(file: Blob): Promise<string> {
    return digestOf(file)
  }

  convertStringToBlob(text: string): File {
    return new File([text], `${Date.now()}.ol`)
  }

  /** The same bytes, modified now. The type is the head that the file would have as a data address. */
  async getFile(file: File): Promise<File> {
    return new File([file], file.name, { type: `${file.type || 'application/octet-stream'};base64` })
  }

  /** Rejects with the text of the refusal. */
  async getVideoPickAuth(fileName: string, fileSize: number): Promise<VideoGrant> {
    const { askVideoGrant } = await import('./upload/videos')
    return askVideoGrant(fileName, fileSize).catch((failure) => {
      throw messageOf(failure)
    })
  }

  /** Stays unsettled when refused: `error` tells of it. */
  async imageAuth(fileName: string, etag: string, fileSize: number, editEtag?: string): Promise<OssPolicy> {
    if (etag === editEtag) throw undefined
    try {
      const { askPolicy } = await import('./upload/objects')
      return await askPolicy({ name: fileName, size: fileSize }, etag, editEtag)
    } catch (failure) {
      this.fail(failure)
      return pending()
    }
  }

  async ravuVodudo(file: File, etag: string, auth: OssPolicy, onProgress?: SizeProgress): Promise<void> {
    this.onStart?.()
    try {
      const { sendObject } = await import('./upload/objects')
      await sendObject(file, etag, auth, onProgress)
    } catch (failure) {
      this.error?.(failure as UploadError)
      return
    }
    this.onSuccess?.(file, etag)
  }

  imageUpload(file: File, etag: string, auth: OssPolicy, onProgress?: SizeProgress): Promise<void> {
    return this.ravuVodudo(file, etag, auth, onProgress)
  }

  async videoUpload(file: File, videoId: string, auth: string, address: string): Promise<void> {
    try {
      const { sendVideo } = await import('./upload/videos')
      await sendVideo(
        file,
        { videoId, uploadAuth: auth, uploadAddress: address },
        { onProgress: (uploadedSize, totalSize) => this.onProcess?.(uploadedSize, totalSize) },
      )
    } catch (failure) {
      return this.fail(failure)
    }
    this.onSuccess?.(file, videoId)
  }
}
