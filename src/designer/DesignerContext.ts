import { parseViewTags, SessionContext, type ViewTag } from '@/framework/SessionContext'
import type { User } from '@/framework/records'
import { registries } from '@/framework/registries'

/** The designer's view of the shared store: the main app owns the user and his settings. */
export class DesignerContext extends SessionContext {
  protected override readonly absent = null

  override user(): User | '' | null {
    return this.get<User>('user')
  }

  override clearAll(): void {
    this.store.clear()
  }

  override getViewTags(): ViewTag[] {
    return parseViewTags(registries.storage.get<ViewTag[] | string>('view.tags'))
  }

  protected override onUnreadable(key: string, error: unknown): void {
    console.warn('getex出错了', key, error)
  }
}
