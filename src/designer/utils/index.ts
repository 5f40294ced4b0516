import { createRegistry } from '@/framework/registries'
import { Images } from '@/utils/Images'
import { Native } from '@/utils/Native'
import { DesignerUI } from './DesignerUI'

export default createRegistry({
  image: Images,
  native: Native,
  ui: DesignerUI,
})
