import { createRegistry } from '@/framework/registries'
import { classes } from '@/services'
import { DesignerMaterialService } from './DesignerMaterialService'
import { DesignerTplInsService } from './DesignerTplInsService'
import { DesignerUserGroupService } from './DesignerUserGroupService'
import { DesignerUserService } from './DesignerUserService'

export default createRegistry({
  ...classes,
  material: DesignerMaterialService,
  tplIns: DesignerTplInsService,
  user: DesignerUserService,
  userGroup: DesignerUserGroupService,
})
