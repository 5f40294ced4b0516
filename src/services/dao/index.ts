import { createRegistry, type Instances } from '@/framework/registries'
import { MaterialDao } from './MaterialDao'

const classes = { material: MaterialDao }

export default createRegistry(classes)

declare module '@/framework/registries' {
  interface DaoRegistry extends Instances<typeof classes> {}
}
