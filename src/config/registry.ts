import { index } from './index'
import { material } from './material'
import { native } from './native'
import { createSystem, system } from './system'
import { url } from './url'

const config = { index, url, system, material, native }
export default config

export const designerConfig: Config = {
  ...config,
  url: {
    ...url,
    serviceUrl: `${url.designerUploadService}/gateway/api`,
    uploadService: url.designerUploadService,
  },
  system: createSystem({ isDebug: import.meta.env.MODE === 'development' }),
}

type Config = typeof config
declare module '@/framework/registries' {
  interface ConfigRegistry extends Config {}
}
