import { index } from './index'
import { material } from './material'
import { createSystem, system } from './system'
import { url } from './url'

const config = { index, url, system, material }
export default config

export const designerConfig: Config = {
  ...config,
  system: createSystem({ isDebug: import.meta.env.MODE === 'development' }),
}

type Config = typeof config
declare module '@/framework/registries' {
  interface ConfigRegistry extends Config {}
}
