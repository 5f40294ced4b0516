import { designerTemplates, templates } from '@/design/seeds'
import { AuthorizeConstants } from './AuthorizeConstants'
import { IMConstants } from './IMConstants'
import { MaterialConstants } from './MaterialConstants'
import { RepositoryConstant } from './RepositoryConstant'
import { RepositoryTagConstant } from './RepositoryTagConstant'
import { UserGroupConstants } from './UserGroupConstants'
import { UserRelationConstants } from './UserRelationConstants'
import { UserXGroupConstants } from './UserXGroupConstants'
import { user } from './user'
import { designerWx, wx } from './wx'

const shared = {
  authorize: AuthorizeConstants,
  material: MaterialConstants,
  userRelation: UserRelationConstants,
  repositoryTag: RepositoryTagConstant,
  repository: RepositoryConstant,
  userGroup: UserGroupConstants,
  userXGroup: UserXGroupConstants,
}

const constants = { ...shared, wx, im: IMConstants, templates }
export default constants

export const designerConstants = { ...shared, wx: designerWx, user, templates: designerTemplates }

type Constants = typeof constants
declare module '@/framework/registries' {
  interface ConstRegistry extends Constants {}
}
