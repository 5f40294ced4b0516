import { readPageMarkup } from './pageMarkup'
import { rootStyle } from './style'
import type { ComponentStruct, DesignComponent, MaterialStruct, PageContent, PageStruct } from './types'

/** The component tree of a stored page in either form. A page without content gets an empty root. */
export function readPage(page: PageContent): DesignComponent {
  if (typeof page === 'string') return readPageMarkup(page)
  const root = readComponent(page.struct) ?? { style: {}, type: 'empty', children: [] }
  return { ...root, style: { ...rootStyle, ...root.style } }
}

/** Nothing for a component without a kind. */
export function readComponent(struct?: ComponentStruct | null): DesignComponent | undefined {
  if (!struct?.type) return undefined
  const { style, type, children, filter, text, src } = struct
  return {
    style: { ...style },
    type,
    children: Array.isArray(children) ? children.flatMap((child) => readComponent(child) ?? []) : [],
    ...(filter && { filter }),
    ...(type === 'text' && { text: text ?? '' }),
    ...(type === 'image' && src && { src }),
  }
}

/** The stored form, with its members always in the same order: equal components have equal texts. */
export function writeComponent({
  style,
  type,
  children,
  filter,
  text,
  src,
}: DesignComponent): ComponentStruct {
  return {
    ...(Object.keys(style).length > 0 && { style: { ...style } }),
    type,
    children: children.map(writeComponent),
    ...(filter && { filter }),
    ...(type === 'text' && { text: text ?? '' }),
    ...(type === 'image' && src && { src }),
  }
}

export function writePage(alias: string, root: DesignComponent, type = 'A4'): PageStruct {
  return { type, alias, struct: writeComponent(root) }
}

/** The file of a designed material. */
export const writeMaterial = ({ music, children }: MaterialStruct): string =>
  JSON.stringify({ ...(music && { music }), children })
