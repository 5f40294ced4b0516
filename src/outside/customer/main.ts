/*
 * Starts the page on which a guest reads what was shared with him. It gets the guest's own session
 * context, cut-down material and user services, and six utilities. A component shown there that
 * needs another service or utility finds it only once it is added here.
 */
import { createRegistry } from '@/framework/registries'
import { Dates } from '@/utils/Dates'
import { File } from '@/utils/File'
import { Helper } from '@/utils/Helper'
import { Images } from '@/utils/Images'
import { SpmUtils } from '@/utils/SpmUtils'
import { UI } from '@/utils/UI'
import { startPage } from '../startPage'
import CustomerPage from './CustomerPage.vue'
import { GuestContext } from './GuestContext'
import { GuestMaterialService } from './GuestMaterialService'
import { GuestUserService } from './GuestUserService'

startPage(CustomerPage, {
  context: new GuestContext(),
  service: createRegistry({ material: GuestMaterialService, user: GuestUserService }),
  util: createRegistry({
    dates: Dates,
    file: File,
    helper: Helper,
    image: Images,
    spm: SpmUtils,
    ui: UI,
  }),
})
