import { createRegistry, type Instances } from '@/framework/registries'
import { Helper } from './Helper'
import { Images } from './Images'
import { Native } from './Native'
import { UI } from './UI'

const classes = {
  helper: Helper,
  image: Images,
  native: Native,
  ui: UI,
}

export default createRegistry(classes)

declare module '@/framework/registries' {
  interface UtilRegistry extends Instances<typeof classes> {}
}
