import { registries } from '@/framework/registries'
import { hideLoading, showLoading } from '@/phone/feedback'
import { onPhone } from '@/phone/layers/programs'
import type { Position } from '@/phone/places/location'
import * as shell from '@/phone/shell'
import { Native } from '@/utils/Native'

type Listener = (data: unknown) => void

/** One for each kind of event, for as long as the designer is open. */
const listeners = new Map<string, Listener>()

onPhone<{ type: string; data: unknown }>('broadcast', ({ detail }) => {
  listeners.get(detail.type)?.(detail.data)
})

export class DesignerNative extends Native {
  isChildWindow(): boolean {
    return false
  }

  /** Without a session it asks for the sign-in screen, and rejects without a value. */
  override async loadSession(): Promise<string> {
    const { session, user } = shell.getSession() ?? {}
    if (!session || !user) {
      this.toLogin()
      throw undefined
    }
    registries.context.user(user)
    return registries.context.session(session)
  }

  override addEventListener(event: string, callback: Listener): void {
    listeners.set(event, callback)
  }

  override getLocation(): Promise<Position> {
    return import('@/phone/places/location').then(({ readPosition }) => readPosition())
  }

  openWaiting(text = ''): void {
    showLoading(text, { mask: false })
  }

  closeWaiting(): void {
    hideLoading()
  }
}
