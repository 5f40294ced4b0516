/*
 * Gathers the constants into one object, the default export, and derives from it a second set for
 * the designer with its own templates and mini-program data. The type of the first serves as the
 * contract for both: it checks the second set here and is merged into the framework's
 * `ConstRegistry`.
 */
import { designerTemplates, templates } from '@/design/seeds'
import { AuthorizeConstants } from './AuthorizeConstants'
import { IMConstants } from './IMConstants'
import { MaterialConstants } from './MaterialConstants'
import { RepositoryConstant } from './RepositoryConstant'
import { RepositoryTagConstant } from './RepositoryTagConstant'
import { UserGroupConstants } from './UserGroupConstants'
import { UserRelationConstants } from './UserRelationConstants'
import { UserXGroupConstants } from './UserXGroupConstants'
import { design } from './design'
import { user } from './user'
import { designerWx, wx } from './wx'

const constants = {
  authorize: AuthorizeConstants,
  design,
  im: IMConstants,
  material: MaterialConstants,
  repository: RepositoryConstant,
  repositoryTag: RepositoryTagConstant,
  templates,
  user,
  userGroup: UserGroupConstants,
  userRelation: UserRelationConstants,
  userXGroup: UserXGroupConstants,
  wx,
}
export default constants

type Constants = typeof constants

/**
 * The copy is shallow: apart from `templates` and `wx`, both sets hold the same objects, so a
 * change made through one shows in the other.
 */
export const designerConstants: Constants = { ...constants, templates: designerTemplates, wx: designerWx }

declare module '@/framework/registries' {
  interface ConstRegistry extends Constants {}
}
