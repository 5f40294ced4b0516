import { createRegistry, type Instances } from '@/framework/registries'
import { CompanyGroupService } from './CompanyGroupService'
import { CustomerService } from './CustomerService'
import { LogsService } from './LogsService'
import { ManagerService } from './ManagerService'
import { MaterialService } from './MaterialService'
import { TplInsService } from './TplInsService'
import { UserGroupService } from './UserGroupService'
import { UserService } from './UserService'

const classes = {
  companyGroup: CompanyGroupService,
  customer: CustomerService,
  logs: LogsService,
  manager: ManagerService,
  material: MaterialService,
  tplIns: TplInsService,
  user: UserService,
  userGroup: UserGroupService,
}

export default createRegistry(classes)

declare module '@/framework/registries' {
  interface ServiceRegistry extends Instances<typeof classes> {}
}
