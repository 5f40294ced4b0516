import { addMembers, createRegistry, type ServiceRegistry, type UtilRegistry } from '@/framework/registries'
import { MaterialService } from '@/services/MaterialService'
import { UserGroupService } from '@/services/UserGroupService'
import { UserService } from '@/services/UserService'
import { Dates } from '@/utils/Dates'
import { File } from '@/utils/File'
import { Helper } from '@/utils/Helper'
import { Images } from '@/utils/Images'
import { Native } from '@/utils/Native'
import { Objects } from '@/utils/Objects'
import { SpmUtils } from '@/utils/SpmUtils'
import { StringUtils } from '@/utils/StringUtils'
import { UI } from '@/utils/UI'
import { Url } from '@/utils/Url'

/**
 * What start-up and home use. The others come with the first page above home, so until then the
 * registries hold less than their types say.
 */
export const service = createRegistry({
  material: MaterialService,
  user: UserService,
  userGroup: UserGroupService,
}) as Partial<ServiceRegistry> as ServiceRegistry

export const util = createRegistry({
  dates: Dates,
  file: File,
  helper: Helper,
  image: Images,
  native: Native,
  object: Objects,
  spm: SpmUtils,
  string: StringUtils,
  ui: UI,
  url: Url,
}) as Partial<UtilRegistry> as UtilRegistry

export async function loadOthers(): Promise<void> {
  const [services, utils, designed] = await Promise.all([
    import('@/services'),
    import('@/utils'),
    import('@/utils/designed'),
  ])
  addMembers(service, services.default)
  addMembers(util, utils.default)
  addMembers(util, designed.default)
}
