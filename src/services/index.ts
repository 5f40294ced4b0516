import { createRegistry, type Instances } from '@/framework/registries'
import { MaterialService } from './MaterialService'
import { UserGroupService } from './UserGroupService'
import { UserService } from './UserService'

const classes = {
  material: MaterialService,
  user: UserService,
  userGroup: UserGroupService,
}

export default createRegistry(classes)

declare module '@/framework/registries' {
  interface ServiceRegistry extends Instances<typeof classes> {}
}
