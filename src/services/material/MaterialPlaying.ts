import { MaterialRecords } from './MaterialRecords'

/** One form in which a video can be played. */
export interface PlayStream {
  format: string
  playURL: string
  /** In seconds. */
  duration?: number
  width?: number
  height?: number
}

export interface PlayInfo {
  playInfoList: PlayStream[]
  videoBase?: { coverURL?: string }
}

/** How the videos among the materials are played. */
export class MaterialPlaying extends MaterialRecords {
  /** Rejects with the text of the failure. */
  async getPlayInfo(videoId: string): Promise<PlayInfo> {
    const answer = await this.request.materialApi('getPlayInfo', { videoId }).catch((failure) => {
      throw failure?.errorMessage
    })
    if (!answer.success || !answer.data) throw (answer as { errorMessage?: string }).errorMessage
    const info = answer.data as PlayInfo
    // Browsers on phones play the plain files, but not every one plays this kind of stream.
    info.playInfoList = (info.playInfoList ?? []).filter(({ format }) => format !== 'm3u8')
    return info
  }

  /** The form that is played, or null. Tells the user itself when the video can't be played and he still waits for it. */
  async getDefaultPlayInfo(videoId?: string, isAwaited = () => true): Promise<PlayStream | null> {
    if (!videoId) return null
    try {
      return (await this.getPlayInfo(videoId)).playInfoList.at(-1) ?? null
    } catch (message) {
      if (isAwaited()) void this.util.ui.alert(message as string | undefined)
      return null
    }
  }

  getPlayAuth(videoId: string): Promise<string> {
    return this.output(this.request.materialApi('getPlayAuth', { videoId }))
  }
}
