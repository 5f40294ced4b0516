/*
 * Builds the services in two steps: the designer's own four at once, the full set after a dynamic
 * import that keeps the rest out of the first load.
 */
import { createRegistry, type ServiceRegistry, watchAbsent } from '@/framework/registries'
import { DesignerMaterialService } from './DesignerMaterialService'
import { DesignerTplInsService } from './DesignerTplInsService'
import { DesignerUserGroupService } from './DesignerUserGroupService'
import { DesignerUserService } from './DesignerUserService'

const own = {
  material: DesignerMaterialService,
  tplIns: DesignerTplInsService,
  user: DesignerUserService,
  userGroup: DesignerUserGroupService,
}

/** What the designer's first screen uses. The others come after it. */
export default watchAbsent(createRegistry(own), 'service') as Partial<ServiceRegistry> as ServiceRegistry

export async function loadOtherServices(): Promise<object> {
  const { classes } = await import('@/services')
  // The own classes come last, so they replace those of the same key.
  return createRegistry({ ...classes, ...own })
}
