import { registries } from '@/framework/registries'

/** The base of whatever keeps records on the phone itself. */
export class BaseDao {
  readonly config = registries.config
  readonly context = registries.context
  readonly storage = registries.context
  readonly util = registries.util
  readonly const = registries.const
  readonly database = registries.util.database

  /** Opens the database of this name. */
  init(name: string): void {
    this.database.init(name)
  }
}
