import { closePage, openPage, type PageParams } from '@/framework/navigation'
import type { User } from '@/framework/records'
import { registries } from '@/framework/registries'
import { pushClientId } from '@/phone/push'
import * as shell from '@/phone/shell'

/** The app's door to the phone. */
export class Native {
  open(url: string, params?: PageParams): Promise<void> {
    return openPage(url, params)
  }

  /** Goes back, by a number of pages or with a result for the pages below. */
  close(params?: PageParams | number): void {
    closePage(typeof params === 'number' && params ? { delta: params } : (params as PageParams) || {})
  }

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

  async getClientId(): Promise<string> {
    return pushClientId()
  }
}
