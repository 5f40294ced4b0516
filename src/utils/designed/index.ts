import { createRegistry, type Instances } from '@/framework/registries'
import { Parser } from './Parser'
import { Render } from './Render'

const classes = { parser: Parser, render: Render }

/** Neither program needs these to start, so they come later. */
export default createRegistry(classes)

declare module '@/framework/registries' {
  interface UtilRegistry extends Instances<typeof classes> {}
}
