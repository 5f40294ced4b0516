import { AuthorizeConstants } from '@/constants/AuthorizeConstants'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { UserRelationConstants } from '@/constants/UserRelationConstants'
import { UserXGroupConstants } from '@/constants/UserXGroupConstants'
import { joinClasses } from '@/framework/joinClasses'
import {
  addMembers,
  type ConstRegistry,
  createRegistry,
  type ServiceRegistry,
  type UtilRegistry,
} from '@/framework/registries'
import { MaterialLists } from '@/services/material/MaterialLists'
import { MaterialRelations } from '@/services/material/MaterialRelations'
import { MaterialStatistics } from '@/services/material/MaterialStatistics'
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
  material: joinClasses(MaterialLists, MaterialRelations, MaterialStatistics),
  user: UserService,
  userGroup: UserGroupService,
}) as object as ServiceRegistry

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

export const constants = {
  authorize: AuthorizeConstants,
  material: MaterialConstants,
  userGroup: UserGroupConstants,
  userRelation: UserRelationConstants,
  userXGroup: UserXGroupConstants,
} as Partial<ConstRegistry> as ConstRegistry

export async function loadOthers(): Promise<void> {
  const [allConstants, services, utils, designed] = await Promise.all([
    import('@/constants'),
    import('@/services'),
    import('@/utils'),
    import('@/utils/designed'),
  ])
  addMembers(constants, allConstants.default)
  addMembers(service, services.default)
  addMembers(util, utils.default)
  addMembers(util, designed.default)
}
