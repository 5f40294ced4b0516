/*
 * Builds the helpers in two steps, so that the first screen needn't wait for all of them. The
 * first registry is ready when the module loads; the second comes from a dynamic import and holds
 * the designer's classes again.
 */
import { createRegistry, type UtilRegistry, watchAbsent } from '@/framework/registries'
import { Dates } from '@/utils/Dates'
import { Objects } from '@/utils/Objects'
import { SpmUtils } from '@/utils/SpmUtils'
import { StringUtils } from '@/utils/StringUtils'
import { Uploads } from '@/utils/upload/Uploads'
import { Url } from '@/utils/Url'
import { DesignerFile } from './DesignerFile'
import { DesignerHelper } from './DesignerHelper'
import { DesignerImages } from './DesignerImages'
import { DesignerNative } from './DesignerNative'
import { DesignerUI } from './DesignerUI'

const own = {
  file: DesignerFile,
  helper: DesignerHelper,
  image: DesignerImages,
  native: DesignerNative,
  ui: DesignerUI,
}

/** What start-up and the designer's first screen use. The others come after it. */
const utils = createRegistry({
  ...own,
  dates: Dates,
  object: Objects,
  spm: SpmUtils,
  string: StringUtils,
  upload: Uploads,
  url: Url,
})
/**
 * The type promises every helper, though the later ones are still absent here.
 */
export default watchAbsent(utils, 'util') as Partial<UtilRegistry> as UtilRegistry

export async function loadOtherUtils(): Promise<object> {
  const { classes } = await import('@/utils')
  // Spread last, the designer's classes win over the general ones of the same key.
  return createRegistry({ ...classes, ...own })
}
