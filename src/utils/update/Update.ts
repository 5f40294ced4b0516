import { appId, updateKey } from '@/config/update'
import { registries } from '@/framework/registries'
import { isWebAddress, lastSegment, readFile, removeFile, saveFile } from '@/phone/files'
import { listFolder } from '@/phone/fileStore'
import { sendRequest } from '@/phone/http'
import * as installation from '@/phone/installation'
import { pushClientId } from '@/phone/push'
import { transfer } from '@/phone/transfer'
import { openPackage } from './openPackage'

interface Manifest {
  version?: Partial<installation.Version>
}

interface UpdateInfo {
  status?: boolean
  /** "appUpdate": a whole new app, which the person fetches himself. Any other: a package of the app's code. */
  type?: string
  title?: string
  note?: string
  url: string
}

/** Stands in for a total that the server doesn't tell. */
const USUAL_SIZE = 2 * 1024 * 1024

/** The offer in front of the person. Checks in the background must not pile up others behind it. */
let isOffering = false

/** A package that is being downloaded and installed, for all checks that have found one meanwhile. */
interface Installing {
  end: Promise<void>
  isBackground: boolean
}

/** Brings newer versions of the app onto the phone. In the background it shows nothing but the offer of a whole app. */
export class Update {
  private installing?: Installing

  readonly wgtPath = '_doc/update/'
  readonly checkUrl = `${registries.config.url.mobile}/mobile/halvern/main/updateInfo`

  getProperty() {
    return { appid: appId, ...installation.readInstallation() }
  }

  async checkUpdate(isBackground = false): Promise<void> {
    const code = (await this.getManifestObj())?.version?.code
    if (code) await this._checkUpdate(this.getProperty().version, code, isBackground)
  }

  async _checkUpdate(version: string, code: number, isBackground = false): Promise<void> {
    const { os, appid } = this.getProperty()
    let info: UpdateInfo
    try {
      const params = { os, appid, version, code, uuid: pushClientId() }
      const { data } = await sendRequest({ method: 'GET', url: this.checkUrl, params, isUncached: true })
      info = JSON.parse(data) as UpdateInfo
    } catch (error) {
      console.warn('updateInfo', (error as Error).message)
      return
    }
    console.log(`对比版本：${JSON.stringify(info)}`)
    if (!info.status) {
      if (!isBackground) registries.util.ui.toast('已经是最新版')
    } else if (info.type === 'appUpdate') {
      await this.offer(info)
    } else {
      await this.downWgt(info.url, isBackground)
    }
  }

  private async offer({ note, title, url }: UpdateInfo): Promise<void> {
    if (isOffering || !isWebAddress(url)) return
    isOffering = true
    try {
      const buttons = { ok: '立即更新', cancel: '取　　消' }
      const { confirm } = await registries.util.ui.alert(note, title, buttons)
      if (confirm) installation.openInBrowser(url)
    } finally {
      isOffering = false
    }
  }

  /** Checks now and whenever the person returns to the app. */
  autoUpdate(): void {
    const check = () => void this.checkUpdate(true)
    installation.onReturn(check)
    check()
  }

  /** A check that the person has asked for shows what another one has begun in the background. */
  downWgt(wgtUrl: string, isBackground = false): Promise<void> {
    const { installing } = this
    if (installing) {
      installing.isBackground &&= isBackground
      return installing.end
    }
    const begun = { isBackground, end: Promise.resolve() }
    this.installing = begun
    begun.end = this.fetchPackage(wgtUrl, begun).finally(() => (this.installing = undefined))
    return begun.end
  }

  private async fetchPackage(wgtUrl: string, run: Pick<Installing, 'isBackground'>): Promise<void> {
    const { ui } = registries.util
    const show = (text: string) => run.isBackground || ui.loading(text)
    await this.removeWgt().catch(() => {})
    show('开始下载升级包...')
    let path: string
    try {
      if (!isWebAddress(wgtUrl)) throw new Error(wgtUrl)
      const content = await transfer({
        method: 'GET',
        url: wgtUrl,
        onProgress: (done, total) => show(`${Math.trunc((done * 100) / (total || USUAL_SIZE))}%`),
      })
      const name = lastSegment(new URL(wgtUrl).pathname) || 'package'
      path = await saveFile(content, { path: this.wgtPath + name })
    } catch (error) {
      console.error('下载升级包失败！', (error as Error).message)
      if (run.isBackground) return
      ui.loading(false)
      await ui.alert('下载升级包失败!')
      return
    }
    show('下载升级包成功')
    await this.install(path, run)
  }

  /** In the background the new version waits for the next start: the person may be in the midst of something. */
  installWgt(path: string, isBackground = false): Promise<void> {
    return this.install(path, { isBackground })
  }

  private async install(path: string, run: Pick<Installing, 'isBackground'>): Promise<void> {
    const { ui } = registries.util
    if (!run.isBackground) ui.loading('开始安装升级包...')
    try {
      const running = (await this.getManifestObj())?.version?.code ?? NaN
      await installation.installer.install(await openPackage(await readFile(path), appId, updateKey, running))
    } catch (error) {
      await removeFile(path).catch(() => {})
      const { code = -1, message } = error as { code?: number; message: string }
      const text = `安装升级包失败[${code}]：${message}`
      console.error(text)
      if (run.isBackground) return
      ui.loading(false)
      await ui.alert(text)
      return
    }
    console.log('安装升级包成功！')
    if (run.isBackground) return
    ui.loading(false)
    installation.restartApp()
  }

  /** Resolves when each file is gone or has refused to go. */
  async removeWgt(): Promise<void> {
    let paths: string[]
    try {
      paths = await listFolder(this.wgtPath)
    } catch (error) {
      console.error(`遍历更新目录下文件失败:${(error as Error).message}`)
      throw error
    }
    const remove = async (path: string) => {
      const isRemoved = await removeFile(path).then(
        () => true,
        () => false,
      )
      console.log(`删除文件${isRemoved ? '成功' : '失败'}：${lastSegment(path)}`)
    }
    await Promise.all(paths.map(remove))
  }

  /** Resolves with nothing when neither source has it. */
  async getManifestObj(): Promise<Manifest | undefined> {
    const { isDebug } = registries.config.system
    try {
      return await this.getManifestObjByFile()
    } catch {
      if (isDebug) console.log('file获取manifest.json失败')
    }
    try {
      return await this.getManifestObjByWeb()
    } catch {
      if (isDebug) console.log('web获取manifest.json失败')
    }
  }

  async getManifestObjByFile(): Promise<Manifest> {
    let text: string
    try {
      text = await installation.readAppFile('manifest.json')
    } catch (error) {
      console.error(`获取manifest.json失败：${(error as Error).message}`)
      throw error
    }
    try {
      return JSON.parse(text || '{}') as Manifest
    } catch (error) {
      console.error(`读取localStorage数据格式错误！${JSON.stringify(error)}`)
      return {}
    }
  }

  async getManifestObjByWeb(): Promise<Manifest> {
    return JSON.parse(await installation.fetchAppFile('manifest.json')) as Manifest
  }
}
