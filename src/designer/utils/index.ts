import { createRegistry } from '@/framework/registries'
import { AliyunUploader } from '@/utils/AliyunUploader'
import { Dates } from '@/utils/Dates'
import { HtmlHelper } from '@/utils/HtmlHelper'
import { Objects } from '@/utils/Objects'
import { Share } from '@/utils/Share'
import { SpmUtils } from '@/utils/SpmUtils'
import { StringUtils } from '@/utils/StringUtils'
import { Svg } from '@/utils/Svg'
import { Uploads } from '@/utils/upload/Uploads'
import { Url } from '@/utils/Url'
import { DesignerFile } from './DesignerFile'
import { DesignerHelper } from './DesignerHelper'
import { DesignerImages } from './DesignerImages'
import { DesignerNative } from './DesignerNative'
import { DesignerUI } from './DesignerUI'

export default createRegistry({
  aliyunUpload: AliyunUploader,
  dates: Dates,
  file: DesignerFile,
  helper: DesignerHelper,
  html: HtmlHelper,
  image: DesignerImages,
  native: DesignerNative,
  object: Objects,
  share: Share,
  spm: SpmUtils,
  string: StringUtils,
  svg: Svg,
  ui: DesignerUI,
  upload: Uploads,
  url: Url,
})
