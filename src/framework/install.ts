import type { App } from 'vue'
import { beep } from '@/phone/beep'
import { hideLoading, showLoading } from '@/phone/feedback'
import { pushEvents } from '@/phone/push'
import { choosePlatform, watchSystemInfo } from '@/phone/systemInfo'
import type { EventReporter } from '@/trace/LateReporter'
import { bus } from './bus'
import { directives } from './directives'
import { type PageAccess, pageAccess } from './pageAccess'
import { pageMethods, pageValues } from './pageMembers'
import { pageMixin } from './pageMixin'
import { type Registries, registries } from './registries'

/** The reporter of what the business counts. */
export interface FrontendTrace {
  getInstance(): EventReporter
  /** Fetches its code, so that it can report what happens as the program ends. */
  prepare?(): unknown
  pageShow?(): void
  pageHide?(): void
}

export interface Program {
  registries: Registries
  pages: PageAccess
  /** Called when the reporter is first needed. */
  createTrace(): FrontendTrace
}

export const $loading = {
  /** Without `ms` the box stays until `close`. */
  show: (title: string, ms?: number) => showLoading(title, { mask: false, ms }),
  close: hideLoading,
}

/** What pages use of the phone without a utility in between. */
const $phone = { push: pushEvents, beep, choosePlatform }

/** Sets members that every component has from its creation on. Getters stay getters. */
export function installMembers(app: App, members: object): void {
  Object.defineProperties(app.config.globalProperties, Object.getOwnPropertyDescriptors(members))
}

/** Gives either program the same ground: what runs in one of them runs in the other. */
export function installProgram(app: App, program: Program): void {
  Object.assign(registries, program.registries)
  Object.assign(pageAccess, program.pages)
  let trace: FrontendTrace | undefined
  installMembers(app, {
    ...program.registries,
    ...{ ui: program.registries.util.ui, EventBus: bus, $loading, $phone },
    get frontendTrace() {
      return (trace ??= program.createTrace())
    },
  })
  installMembers(app, pageMethods)
  installMembers(app, pageValues(watchSystemInfo()))
  app.mixin(pageMixin)
  for (const [name, directive] of Object.entries(directives)) app.directive(name, directive)
}

declare module 'vue' {
  interface ComponentCustomProperties extends Registries {
    ui: Registries['util']['ui']
    EventBus: typeof bus
    $loading: typeof $loading
    $phone: typeof $phone
    frontendTrace: FrontendTrace
  }
}
