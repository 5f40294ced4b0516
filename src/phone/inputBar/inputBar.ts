import { shallowRef } from 'vue'
import { pageStack } from '@/phone/pages/pageStack'
import { showLayer } from '../layers/layers'

export interface FunctionButton {
  /** A character reference into the icon font. */
  icon: string
  iconColor: string
  label: string
}

export interface PickedMaterial {
  id: number
  /** With its extension. */
  name: string
  /** The address of its cover. */
  images: string
  isVideo?: boolean
}

export type InputEvent =
  | { type: 'text'; value: string }
  | { type: 'material'; value: PickedMaterial }
  /** The keyboard's, in pixels. */
  | { type: 'height'; value: number }
  /** The label of a button whose work the phone leaves to the app. */
  | { type: 'function'; value: string }

/** Answers false when it can't take what was sent: then it stays in the bar. */
export type InputHandler = (event: InputEvent) => unknown

/** What a page shows below its content. Hidden, it keeps what was typed. */
export interface InputBarState {
  isShown: boolean
  handler: InputHandler
}

export interface MaterialAccess {
  /** The materials of the current group. */
  list(page: number, pageSize: number): Promise<PickedMaterial[]>
}

export const functionButtons = shallowRef<FunctionButton[]>([])

let materials: MaterialAccess | undefined

/** The phone stands below services, so start-up hands it what it needs of them. */
export function connectMaterials(access: MaterialAccess): void {
  materials = access
}

export const listMaterials: MaterialAccess['list'] = (...page) => materials!.list(...page)

/** Nothing when the person picks none. */
export const pickMaterial = (onlyVideos = false) =>
  showLayer<PickedMaterial>(() => import('./MaterialSheet.vue'), { onlyVideos })

/** The bar belongs to the page in front. */
export function showInput(handler: InputHandler): void {
  if (pageStack.top) pageStack.top.inputBar = { isShown: true, handler }
}

export function hideInput(): void {
  const page = pageStack.top
  if (page?.inputBar) page.inputBar = { ...page.inputBar, isShown: false }
}
