import { createRegistry } from '@/framework/registries'
import { ManagerService } from '@/services/ManagerService'
import { DesignerMaterialService } from './DesignerMaterialService'
import { DesignerTplInsService } from './DesignerTplInsService'
import { DesignerUserGroupService } from './DesignerUserGroupService'
import { DesignerUserService } from './DesignerUserService'

export default createRegistry({
  manager: ManagerService,
  material: DesignerMaterialService,
  tplIns: DesignerTplInsService,
  user: DesignerUserService,
  userGroup: DesignerUserGroupService,
})
