import type { App } from 'vue'
import { type Registries, registries } from './registries'

/** Sets members that every component has from its creation on. Getters stay getters. */
export function installMembers(app: App, members: object): void {
  Object.defineProperties(app.config.globalProperties, Object.getOwnPropertyDescriptors(members))
}

/** Fills the registries and hangs them on every component. */
export function installRegistries(app: App, filled: Registries): void {
  Object.assign(registries, filled)
  installMembers(app, filled)
}

declare module 'vue' {
  interface ComponentCustomProperties extends Registries {}
}
