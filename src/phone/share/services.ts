import { isWebAddress, toFileAddress } from '../files'
import { askToShare } from '.'

export interface ShareMessage {
  title?: string
  content?: string
  href?: string
  pictures?: string[]
  thumbs?: string[]
  /** The scene is "WXSceneSession" for a chat and "WXSceneTimeline" for the timeline. */
  extra: { scene?: string }
}

/** An app on the phone that takes messages. */
export interface PhoneShareService {
  description: string
  /** Whether the person lets this app use it. */
  authenticated: boolean
  authorize(): Promise<void>
  /** Rejects with a record of `code` and `message`, also when the person cancels. */
  send(message: ShareMessage): Promise<void>
}

const CANCELLED = { code: -2, message: '用户取消' }
const TIMELINE = 'WXSceneTimeline'

function chatApp(description: string, type: 'wx' | 'mpa'): PhoneShareService {
  return {
    description,
    authenticated: true,
    authorize: async () => {},
    async send({ title, content, href, pictures, thumbs, extra }) {
      const picture = thumbs?.[0] ?? pictures?.[0]
      const isSent = await askToShare({
        title,
        description: content || undefined,
        link: href || undefined,
        picture: picture && (isWebAddress(picture) ? picture : toFileAddress(picture)),
        pictures,
        scene: extra.scene === TIMELINE ? 1 : 0,
        type,
      })
      if (!isSent) throw CANCELLED
    },
  }
}

export const shareServices: Record<string, PhoneShareService | undefined> = {
  weixin: chatApp('微信', 'wx'),
  mpa: chatApp('微信小程序', 'mpa'),
}
