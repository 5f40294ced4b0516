/*
 * Builds the registries of services, utilities, constants and data access with just the members
 * needed first, and fills them up later. main.ts installs the four objects at start and has the
 * page stack call loadOthers when it fetches the rest. The late members go into these same
 * objects, so code that already holds a registry need not fetch it anew.
 */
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
  type DaoRegistry,
  type ServiceRegistry,
  type UtilRegistry,
  watchAbsent,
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
 * What start-up and home use. The others come with the first page above home, and with parts that come
 * late: until then the registries hold less than their types say.
 */
const services = createRegistry({
  material: joinClasses(MaterialLists, MaterialRelations, MaterialStatistics),
  user: UserService,
  userGroup: UserGroupService,
})
/**
 * The cast promises the full set of services, so the compiler does not object to one that has yet
 * to be loaded. Code that runs before loadOthers is done may count on material, user and userGroup
 * alone.
 */
export const service = watchAbsent(services, 'service') as object as ServiceRegistry

const utils = createRegistry({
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
})
export const util = watchAbsent(utils, 'util') as Partial<UtilRegistry> as UtilRegistry

/**
 * A constant that start-up or home comes to need belongs in here; otherwise it is missing until
 * loadOthers is done.
 */
const firstConstants = {
  authorize: AuthorizeConstants,
  material: MaterialConstants,
  userGroup: UserGroupConstants,
  userRelation: UserRelationConstants,
  userXGroup: UserXGroupConstants,
}
export const constants = watchAbsent(firstConstants, 'const') as Partial<ConstRegistry> as ConstRegistry

/**
 * Starts empty, so nothing that runs during start-up can use a member of it.
 */
export const dao = watchAbsent({}, 'dao') as DaoRegistry

export async function loadOthers(): Promise<void> {
  // The four modules are fetched at the same time, and nothing is added until all have arrived. If
  // one import fails, the promise rejects and the registries stay as they were.
  const [otherConstants, otherServices, otherUtils, designed] = await Promise.all([
    import('@/constants'),
    import('@/services'),
    import('@/utils'),
    import('@/utils/designed'),
  ])
  // No await follows, so other code cannot run in between and find only some of the registries
  // filled.
  addMembers(constants, otherConstants.default)
  addMembers(service, otherServices.default)
  addMembers(dao, otherServices.dao)
  addMembers(util, otherUtils.default)
  addMembers(util, designed.default)
}
