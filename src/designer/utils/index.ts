import { createRegistry, type UtilRegistry } from '@/framework/registries'
import { classes } from '@/utils'
import { DesignerFile } from './DesignerFile'
import { DesignerHelper } from './DesignerHelper'
import { DesignerImages } from './DesignerImages'
import { DesignerNative } from './DesignerNative'
import { DesignerUI } from './DesignerUI'

/** Without those that only designed pages need. They come after the start. */
export default createRegistry({
  ...classes,
  file: DesignerFile,
  helper: DesignerHelper,
  image: DesignerImages,
  native: DesignerNative,
  ui: DesignerUI,
}) as Partial<UtilRegistry> as UtilRegistry
