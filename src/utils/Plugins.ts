import { callPlugin, orNone } from './phonePlugins'

type Callback = (value: unknown) => void

/** Loading this module is all it does: the bridge object takes plain arguments, unlike the others. */
export class Plugins {}

Object.assign(globalThis, {
  FileHandle: {
    md5: (path: string, success?: Callback, error?: Callback) =>
      void callPlugin('FileHandle', 'md5', path, orNone(success), orNone(error)),
  },
})
