import { isDesignType } from '@/design/title'
import { extensionOf } from '../files/mediaTypes'

/** Designed materials are texts that the app reads, in a form of its own. */
export const isDesign = (name: string) => isDesignType(extensionOf(name))

/** People give titles, but the extension says what kind of material it is. "v1.2" is a title. */
export function keepExtension(name: string, storedName: string): string {
  const extension = /\.[^.]*$/.exec(storedName)?.[0] ?? ''
  return name.toLowerCase().endsWith(extension.toLowerCase()) ? name : name.replace(/\.$/, '') + extension
}
