/*
 * Binds the name of each general helper to its class and builds one registry from that table. Its
 * value is typed as the whole UtilRegistry, to which the designed helpers add parser and render.
 * Those two are not in this table, so the compiler gives no hint where they are used without being
 * there.
 */
import { createRegistry, type Instances, type UtilRegistry } from '@/framework/registries'
import { AliyunUploader } from './AliyunUploader'
import { Database } from './Database'
import { Dates } from './Dates'
import { File } from './File'
import type { FileBase } from './FileBase'
import { Helper } from './Helper'
import { HtmlHelper } from './HtmlHelper'
import { Images } from './Images'
import { MsgQueue } from './MsgQueue'
import { Native } from './Native'
import { Objects } from './Objects'
import { Plugins } from './Plugins'
import { Share } from './Share'
import { SpmUtils } from './SpmUtils'
import { StringUtils } from './StringUtils'
import { Svg } from './Svg'
import { UI } from './UI'
import { Update } from './update/Update'
import { Uploads } from './upload/Uploads'
import { Url } from './Url'

/** The designer has some of its own in their places. */
export const classes = {
  aliyunUpload: AliyunUploader,
  database: Database,
  dates: Dates,
  file: File,
  helper: Helper,
  html: HtmlHelper,
  image: Images,
  msgQueue: MsgQueue,
  native: Native,
  object: Objects,
  plugins: Plugins,
  share: Share,
  spm: SpmUtils,
  string: StringUtils,
  svg: Svg,
  ui: UI,
  update: Update,
  upload: Uploads,
  url: Url,
}

/** Without those that only designed pages need. */
export default createRegistry(classes) as Partial<UtilRegistry> as UtilRegistry

declare module '@/framework/registries' {
  // An interface can't redeclare an inherited member with a wider type, so "file" is left out
  // first and then added as FileBase. Callers can then use only what FileBase declares.
  interface UtilRegistry extends Omit<Instances<typeof classes>, 'file'> {
    readonly file: FileBase
  }
}
