import { inject, type InjectionKey } from 'vue'
import type { Page } from '@/designer/editor/Page'

export const editedPageKey: InjectionKey<() => Page> = Symbol('edited page')

/** The page that a tool works on, from whoever shows the tool: `setup: () => ({ page: editedPage() })`. */
export const editedPage = (): Page => inject(editedPageKey)!()
