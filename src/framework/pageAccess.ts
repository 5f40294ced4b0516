import type { PageAnimation } from '@/phone/pages/pageStack'
import type { RawParams } from './pages'

/** How a program gets at pages. It is all in which the start of the two programs differs. */
export interface PageAccess {
  /** What a component's `init` gets; it isn't called without. Only a page has parameters of its own. */
  readParams(own?: RawParams): RawParams | undefined
  /** False, with a word to the person, when there is nothing to open. */
  canOpen(path: string): boolean
  open(path: string, params?: RawParams, animation?: PageAnimation): Promise<void>
  /** Opens a page and resolves with its result, without a value when it is left without one. */
  ask(path: string, params?: RawParams): Promise<RawParams | undefined>
  /** Leaves the page in front. A result goes to the living pages. */
  close(result?: RawParams): void
}

/** The running program's. Start-up fills it. */
export const pageAccess = {} as PageAccess
