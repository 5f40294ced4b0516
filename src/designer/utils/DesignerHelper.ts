import { type KeyValues, registries } from '@/framework/registries'
import { nativeToast } from '@/phone/feedback'
import { onPhone } from '@/phone/layers/programs'
import { Helper } from '@/utils/Helper'

const QUIT_TIME = 1000

/** The views that leave the app on the back key, and when it was last pressed on one of them. */
const quitting = new Set<string>()
let lastPress = -Infinity

export class DesignerHelper extends Helper {
  protected override get store(): KeyValues {
    return registries.storage
  }

  /** From now on, the back key leaves the app instead of the view, when it is pressed twice within a second. */
  override bindQuit(view: string): void {
    super.bindQuit(view)
    if (registries.util.native.isIphone()) return
    if (quitting.size === 0) onPhone('back', (event) => this.onBackKey(event))
    quitting.add(view)
  }

  private onBackKey(event: Event): void {
    const views = this.store.get<string[]>('route.path') || []
    if (event.defaultPrevented || !views.some((view) => quitting.has(view))) return
    const now = Date.now()
    const isSecond = now - lastPress < QUIT_TIME
    lastPress = now
    if (isSecond) {
      // A browser may refuse to close its tab. Then the press goes back as usual.
      window.top!.close()
    } else {
      event.preventDefault()
      nativeToast.show('再按一次退出应用')
    }
  }
}
