import { shownTitle } from '@/design/title'
import type { RawParams } from '@/framework/pages'
import { pageAccess } from '@/framework/pageAccess'
import type { Material, User, UserGroup } from '@/framework/records'
import { type DesignerMessage, hearDesigner } from '@/framework/mainApp'
import { registries } from '@/framework/registries'
import { listenToChat, sendChatMessage, type ChatMessage } from '@/phone/chat'
import * as composer from '@/phone/composer'
import { copyText } from '@/phone/clipboard'
import { hideLoading, showLoading, showToast } from '@/phone/feedback'
import { appendText, isWebAddress, readFile, saveFile, toAbsolutePath, toFileAddress } from '@/phone/files'
import * as inputBar from '@/phone/inputBar/inputBar'
import { openCamera } from '@/phone/media/camera'
import { type GalleryChoice, pickFromGallery, saveToGallery } from '@/phone/media/gallery'
import * as media from '@/phone/media/mediaPicker'
import { encodePicture, loadPicture } from '@/phone/pictures'
import type { Located, Position } from '@/phone/places/location'
import type { Place } from '@/phone/places/places'
import { pushClientId } from '@/phone/push'
import { scanQrCode } from '@/phone/scanner/scanner'
import { share } from '@/phone/share'
import * as shell from '@/phone/shell'
import { readPlatform } from '@/phone/systemInfo'
import { openMiniProgram } from '@/phone/miniProgram'
import { openDocument } from '@/phone/viewer/viewer'
import type { Progress } from './FileBase'
import { askPlugin, callPlugin } from './phonePlugins'

export interface PickedMedia extends Partial<Omit<media.PickedMedia, 'duration'>> {
  type: 'image' | 'video'
  url: string
  /** In seconds. */
  duration?: number | string
  durationView?: string
  thumbnail?: string
}

type MediaType = 'image' | 'video' | ''

export interface PickedMaterials {
  materials: inputBar.PickedMaterial[]
}

export interface UploadSummary {
  /** Public addresses in the order in which the uploads finished. */
  files: string[]
  /** Local paths. */
  errorFiles: string[]
  relation: { local: string; remote: string }[]
}

interface CoverAnswer {
  success?: boolean
  data?: string
}

export interface PhotoPick {
  local: string
  remote: string
}

export interface SharedMaterial extends Pick<Material, 'id' | 'name' | 'cover' | 'description'> {
  relId?: number
  /** The page that the link opens. */
  index?: number
}

const FRONT_CAMERA = 2
const UPLOADABLE = /\.(mp4|jpg|jpeg|gif|png|bmp)$/i
const DEFAULT_MAX = 9

/** For what a person who cancels must not set going. */
const pending = () => new Promise<never>(() => {})

const loadLocation = () => import('@/phone/places/location')

/** The app's door to the phone. */
export class Native {
  open(url: string, params?: RawParams): Promise<void> {
    return pageAccess.open(url, params)
  }

  /** Goes back, by a number of pages or with a result for the pages below. */
  close(params?: RawParams | number): void {
    pageAccess.close(typeof params === 'number' && params ? { delta: params } : (params as RawParams) || {})
  }

  isIphone(): boolean {
    return readPlatform() === 'ios'
  }

  // Files

  /** Appends to the file, which a relative path names within the document folder. Resolves with its address. */
  writeToFile(path: string, data: string): Promise<string> {
    const isWhole = /^(file:|\/|_doc\/)/.test(path)
    return appendText(isWhole ? path : `_doc/${path}`, data)
  }

  async readFromFile(path: string): Promise<string> {
    return (await readFile(path)).text()
  }

  convertLocalPath(path: string): string {
    return toFileAddress(path)
  }

  openFile(path: string): void {
    openDocument(path).catch((error: Error) => registries.util.ui.alert(error.message))
  }

  // Media

  /**
   * In the order of choice, empty when the person cancels. With "persention" he chooses a video among the materials.
   * `editIfMixType` asks for one film made of pictures and films; in a browser the films come first instead.
   */
  async openMedia(min: number, max: number, type: 'persention'): Promise<PickedMaterials[]>
  async openMedia(
    min: number,
    max: number,
    type?: MediaType,
    isToEdit?: boolean,
    editIfMixType?: boolean,
  ): Promise<PickedMedia[]>
  async openMedia(
    min: number,
    max: number,
    type: MediaType | 'persention' = '',
    _isToEdit = false,
    editIfMixType = false,
  ): Promise<PickedMedia[] | PickedMaterials[]> {
    if (type === 'persention') {
      const material = await inputBar.pickMaterial(true)
      return material ? [{ materials: [material] }] : []
    }
    const picked = (await media.pickMedia({ min, max, type })).map((item) =>
      item.type === 'video' ? { ...item, ...this.videoView(item) } : item,
    )
    const isVideo = (item: PickedMedia) => item.type === 'video'
    return editIfMixType ? [...picked.filter(isVideo), ...picked.filter((item) => !isVideo(item))] : picked
  }

  private videoView({ duration = 0, thumbnail }: { duration?: number; thumbnail?: string }) {
    return {
      durationView: registries.util.dates.formatTime(duration),
      thumbnail: thumbnail || registries.config.url.defaultVideoCover,
    }
  }

  /** The same choice, told more briefly: of a picture only the address, of a video whole seconds as text. */
  async openMediaPlus(
    min: number,
    max: number,
    type: MediaType = '',
    isToEdit = false,
  ): Promise<PickedMedia[]> {
    const picked = await this.openMedia(min, max, type, isToEdit)
    return picked.map((item) =>
      item.type === 'image'
        ? { type: item.type, url: item.url }
        : { ...item, duration: Number(item.duration ?? 0).toFixed(0) },
    )
  }

  openLivePlayer(user: unknown): Promise<never> {
    return askPlugin('Media', 'openLivePlayer', { user })
  }

  openLive(material: unknown, isCreating = false): Promise<unknown> {
    return askPlugin('Media', 'openLive', { isCreating, material: JSON.stringify(material) })
  }

  openVideoEdit(file: unknown): Promise<unknown> {
    return askPlugin('Media', 'openVideoEdit', { file })
  }

  /** The made videos. Without pictures the person picks or records one. */
  async openVideoMaker(paths?: string[]): Promise<media.PickedMedia[]> {
    return JSON.parse(await askPlugin('Media', 'openVideoMaker', { paths })) as media.PickedMedia[]
  }

  /** Camera 2 looks at the person. With an address the picture is sent there, and its public address is the answer. */
  async takePhoto(index?: number, uploadUrl?: string): Promise<string> {
    const picture = await openCamera({ takes: 'image', isFront: index === FRONT_CAMERA })
    if (!picture) return pending()
    showLoading('加载中...')
    try {
      const local = await saveFile(picture)
      return uploadUrl ? (await this.sendCover(uploadUrl, local)).remote : local
    } finally {
      hideLoading()
    }
  }

  /** Sends a compressed copy of a picture, or a video as it is. */
  private async sendCover(uploadUrl: string, path: string, process?: Progress): Promise<PhotoPick> {
    const { file } = registries.util
    const local = /\.mp4$/i.test(path) ? toFileAddress(path) : toFileAddress(await file.zipImage(path))
    const answer = (await file.upload(uploadUrl, local, process)) as CoverAnswer
    if (answer?.success !== true) throw { file: answer }
    return { local, remote: registries.config.url.ossUrl + answer.data }
  }

  /** Settles with the first upload to finish; the others go on. A person who cancels only sets off `error`. */
  async photoPick(
    process?: Progress | null,
    multiple = false,
    maximum = DEFAULT_MAX,
    uploadUrl?: string,
    error?: () => void,
  ): Promise<PhotoPick> {
    let paths: string[]
    try {
      paths = await pickFromGallery({ isMultiple: multiple, max: maximum })
    } catch (failure) {
      hideLoading()
      error?.()
      if (!error && (failure as { code?: number }).code === undefined) throw failure
      return pending()
    }
    const firstUnknown = paths.findIndex((path) => !UPLOADABLE.test(path))
    if (firstUnknown >= 0) showToast('不支持的格式文件')
    const accepted = firstUnknown < 0 ? paths : paths.slice(0, firstUnknown)
    if (accepted.length === 0) return pending()
    if (!uploadUrl) throw undefined
    return Promise.race(accepted.map((path) => this.sendCover(uploadUrl, path, process ?? undefined)))
  }

  /** Rejects with the gallery's `code` and `message`, also when the person cancels. */
  async openGallery(min = 0, max?: number, fileType: GalleryChoice['filter'] = 'none'): Promise<string[]> {
    const isMultiple = min > 1 || !!max
    const paths = await pickFromGallery({ isMultiple, max, filter: fileType })
    if (paths.length >= min) return paths
    showToast(`最少选择${min}张图片`)
    throw undefined
  }

  /** Sends files to the cover upload, side by side. Without any there is nothing to wait for. */
  upload(
    files: string | string[],
    process?: (...progress: unknown[]) => void,
  ): Promise<UploadSummary> | undefined {
    const paths = typeof files === 'string' ? [files].filter(Boolean) : files
    if (!Array.isArray(paths) || paths.length === 0) return undefined
    return this.uploadAll(paths, process)
  }

  private async uploadAll(
    paths: string[],
    process?: (...progress: unknown[]) => void,
  ): Promise<UploadSummary> {
    const summary: UploadSummary = { files: [], errorFiles: [], relation: [] }
    const { files, errorFiles, relation } = summary
    const send = async (path: string) => {
      try {
        const { storePicture } = await import('./upload/pictures')
        const remote = await storePicture(path, {}, paths.length === 1 ? process : undefined)
        files.push(remote)
        relation.push({ local: path, remote })
        const expected = paths.length - errorFiles.length
        process?.(expected + files.length, 2 * expected, remote, 'upload')
      } catch {
        errorFiles.push(path)
      }
    }
    await Promise.all(paths.map(send))
    if (files.length === 0) throw { errorFiles }
    return summary
  }

  /** Keeps what an image element shows as PNG, and saves it to the gallery. Resolves with the absolute path. */
  async saveImage(image: HTMLImageElement): Promise<string> {
    // A remote picture that is drawn from the page could not be read back.
    const picture = isWebAddress(image.src) ? await loadPicture(await (await fetch(image.src)).blob()) : image
    const copy = await encodePicture(picture, picture.naturalWidth, picture.naturalHeight)
    const path = toAbsolutePath(await saveFile(copy, { name: `${Date.now()}.png` }))
    await this.saveToGallery(path)
    return path
  }

  /** For hosts with a notice of their own. */
  addToGallery(imagePath: string): Promise<void> {
    return saveToGallery(imagePath)
  }

  async saveToGallery(imagePath: string): Promise<void> {
    await this.addToGallery(imagePath)
    await registries.util.ui.alert('成功保存到相册！')
  }

  /** A person who leaves the scanner is not heard of again. */
  async openQrcode(): Promise<string> {
    return (await scanQrCode()) ?? pending()
  }

  toScanQrcode(): Promise<string> {
    return this.openQrcode()
  }

  // Session and screens of the phone

  /** Takes over what the phone knows of the signed-in person. Without it, the context keeps what it has. */
  loadSession(): void {
    const native = shell.getSession()
    if (!native) return
    if (native.session) registries.context.session(native.session)
    if (native.user) registries.context.user(native.user)
  }

  async refreshUser(): Promise<User | undefined> {
    const user = (await shell.refreshUser()) ?? registries.context.user()
    return user ? (registries.context.user(user) as User) : undefined
  }

  toLogin(): void {
    shell.toLogin()
  }

  toResetPassword(): Promise<void> {
    return shell.toResetPassword()
  }

  logout(): void {
    shell.logout()
  }

  changeGroup(group: { id: number }): void {
    shell.changeGroup(group)
  }

  setData(key: string, value: unknown): void {
    shell.saveData(key, value)
  }

  getData(key: string): unknown {
    return shell.getData(key)
  }

  isSimpleMode(): boolean {
    return registries.context.isSimpleMode()
  }

  /** Where the web pages lie that came with the app. A page's name is appended to it. */
  getBaseUrl(): string {
    return new URL('/hybrid/html/index.html#/', location.origin).href
  }

  /** What the designer in a frame tells the page that holds it. Answers the function that ends it. */
  hearDesigner(frame: HTMLIFrameElement, listener: (messages: DesignerMessage[]) => void): () => void {
    return hearDesigner(frame, listener)
  }

  routeToFlutter(page: string, params?: unknown): Promise<unknown> {
    return askPlugin('Data', 'routeTo', { params, page })
  }

  /** Tells a live display what to do. */
  execInstrucation(type: string, value?: unknown): void {
    void callPlugin('Data', 'execInstrucation', { instrucation: JSON.stringify({ type, value }) })
  }

  /** Tells every program on the phone that listens to the type. */
  broadcast(type: string, data?: unknown): void {
    void callPlugin('NetSocket', 'broadcast', { data: JSON.stringify({ type, data }) })
  }

  addEventListener(_event: string, _callback: (data: unknown) => void): void {}

  toClipboard(str: string): Promise<void> {
    return copyText(str)
  }

  // Messages

  async addMessage<Message>(message: Message): Promise<Message> {
    await askPlugin('Data', 'addMessage', { message })
    return message
  }

  readMessage(message: unknown): Promise<void> {
    return askPlugin('Data', 'readMessage', { message })
  }

  clearMessage(messages: unknown[]): Promise<void> {
    return askPlugin('Data', 'readMessage', { messages })
  }

  async getMessage(page: number, pageSize: number): Promise<unknown[]> {
    return (await askPlugin<{ list: unknown[] }>('Data', 'getMessage', { page, pageSize })).list
  }

  getGtStatus(): Promise<unknown> {
    return askPlugin('Data', 'getGtStatus')
  }

  async getClientId(): Promise<string> {
    return pushClientId()
  }

  /** The callback gets lists of messages for as long as the program runs. Pages listen to the event "notify" instead. */
  registerImListener(callback: (messages: ChatMessage[]) => void): Promise<never> {
    listenToChat(callback)
    return pending()
  }

  /** Settles only when the message could not be sent. */
  async sendImMessage(receiver: string, message: string, type = 'text'): Promise<never> {
    await sendChatMessage(receiver, message, type)
    return pending()
  }

  openKeyboard(params: unknown, callback?: (answer: unknown) => void): void {
    void callPlugin('Data', 'openKeyboard', params, (text) => callback?.(JSON.parse(text as string)))
  }

  registerKeyboard(functions: inputBar.FunctionButton[]): void {
    inputBar.functionButtons.value = functions
  }

  /** At once, since the bar belongs to the page that is in front at the moment. */
  showInput(handler: inputBar.InputHandler): void {
    inputBar.showInput(handler)
  }

  hideInput(): void {
    inputBar.hideInput()
  }

  /** Opens the phone's own program with the letter, which the person sends there. */
  composeMail(mail: composer.Mail): void {
    composer.composeMail(mail)
  }

  composeSms(number: string, body?: string): void {
    composer.composeSms(number, body)
  }

  /** The phone asks before it calls. */
  dial(number: string): void {
    composer.dial(number)
  }

  toEditText(html: string): Promise<unknown> {
    return askPlugin('Data', 'toEditText', { html })
  }

  // Places

  /** Never rejects: `success` tells whether the phone knows where it is. */
  getGeo(): Promise<Located> {
    return loadLocation().then(
      ({ locate }) => locate(),
      () => ({ success: false, address: '' }),
    )
  }

  getLocation(): Promise<Located | Position> {
    return this.getGeo()
  }

  async searchGeo(text: string): Promise<Place[]> {
    return (await loadLocation()).searchPlaces(text)
  }

  async getPosition(): Promise<Position> {
    if (this.isIphone()) throw { code: -1, message: 'ios暂不支持' }
    return (await loadLocation()).readPosition()
  }

  // Sharing. A person who cancels is not heard of again.

  shareGroup(
    group: Pick<UserGroup, 'id' | 'ownerId'> & Partial<UserGroup>,
    members: unknown[],
  ): Promise<void> {
    const { spm, url, share: links } = registries.util
    const { id, ownerId } = group
    const page = { uid: ownerId, gid: id, popcorn_id: id, spm: spm.createSpm() }
    const path = 'home/home'
    const shown = { title: group.groupName, description: group.description, picture: group.logo }
    const link = links.createH5ShareUrl(path, { ...page })
    return share({ ...shown, link, group, members, path, ...page, url: url.createUrl(path, page) })
  }

  shareMaterial(material: SharedMaterial): Promise<void> {
    const { spm, url, image, share: links } = registries.util
    const { name, description, index } = material
    const shown = { title: shownTitle(name), description, picture: image.getMaterialCover(material) }
    const link = links.createH5ShareUrl('material-detail', { id: material.id, page: index })
    const page = { id: material.relId || material.id, page: material.index, spm: spm.createSpm() }
    const path = 'material-detail/material-detail'
    return share({ ...shown, link, material, path, ...page, url: url.createUrl(path, page) })
  }

  shareUser(user: Pick<User, 'uid'> & Partial<User>): Promise<void> {
    const path = 'link-man-detail/link-man-detail'
    const shown = { title: user.name, description: user.company, picture: user.avatar }
    const link = registries.util.share.createH5ShareUrl(path, { uid: user.uid })
    return share({ ...shown, link, user, path, id: user.uid, url: `${path}?uid=${user.uid}` })
  }

  openMiniProgram(userName: string, path: string): void {
    void openMiniProgram(userName, path)
  }
}
