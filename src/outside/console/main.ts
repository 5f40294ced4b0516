/*
 * Starts the console page with a material service as its only service, no utilities, and a session
 * kept in memory apart from the app's.
 */
import { createRegistry } from '@/framework/registries'
import { startPage } from '../startPage'
import { ConsoleContext } from './ConsoleContext'
import { ConsoleMaterialService } from './ConsoleMaterialService'
import ConsolePage from './ConsolePage.vue'

startPage(ConsolePage, {
  context: new ConsoleContext(),
  service: createRegistry({ material: ConsoleMaterialService }),
})
