import { createRegistry, type Instances } from '@/framework/registries'
import { AddressService } from './AddressService'
import { CompanyGroupService } from './CompanyGroupService'
import { CustomerService } from './CustomerService'
import { ImService } from './ImService'
import { InterestService } from './InterestService'
import { LogsService } from './LogsService'
import { ManagerService } from './ManagerService'
import { MaterialService } from './MaterialService'
import { MaterialTemplateService } from './MaterialTemplateService'
import { MessageService } from './MessageService'
import { PassportService } from './PassportService'
import { ResourceService } from './ResourceService'
import { ShareService } from './ShareService'
import { TplInsService } from './TplInsService'
import { UpdateService } from './UpdateService'
import { UserGroupService } from './UserGroupService'
import { UserService } from './UserService'

export { default as dao } from './dao'

/** The designer has some of its own in their places. */
export const classes = {
  address: AddressService,
  companyGroup: CompanyGroupService,
  customer: CustomerService,
  im: ImService,
  interest: InterestService,
  logs: LogsService,
  manager: ManagerService,
  material: MaterialService,
  materialTemplate: MaterialTemplateService,
  message: MessageService,
  passport: PassportService,
  resource: ResourceService,
  share: ShareService,
  tplIns: TplInsService,
  update: UpdateService,
  user: UserService,
  userGroup: UserGroupService,
}

export default createRegistry(classes)

declare module '@/framework/registries' {
  interface ServiceRegistry extends Instances<typeof classes> {}
}
