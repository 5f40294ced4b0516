import { type InjectionKey, toRaw } from 'vue'
import type { ComponentStruct } from '@/design/types'

const keys = new WeakMap<ComponentStruct, number>()
let lastKey = 0

/** By its key a component keeps its element when its neighbours come, go or change places. */
export function keyOf(component: ComponentStruct): number {
  const raw = toRaw(component)
  if (!keys.has(raw)) keys.set(raw, ++lastKey)
  return keys.get(raw)!
}

/** Lets a new tree take over the elements of the former one, place by place. */
export function takeOverKeys(former: ComponentStruct, next: ComponentStruct): void {
  const formerChildren = childrenOf(former)
  const nextChildren = childrenOf(next)
  const kept = new Set(nextChildren.map(toRaw))
  nextChildren.forEach((child, place) => {
    const replaced = formerChildren.at(place)
    if (!replaced || kept.has(toRaw(replaced)) || keys.has(toRaw(child))) return
    keys.set(toRaw(child), keyOf(replaced))
    takeOverKeys(replaced, child)
  })
}

/** Those that can be drawn. */
export function childrenOf({ children }: ComponentStruct): ComponentStruct[] {
  return Array.isArray(children) ? children.filter((child) => child?.type) : []
}

/** Which element draws which component, of one drawn page. */
export class DrawnElements {
  private readonly elements = new WeakMap<ComponentStruct, HTMLElement>()
  private readonly components = new WeakMap<Element, ComponentStruct>()

  set(component: ComponentStruct, element: HTMLElement): void {
    this.elements.set(toRaw(component), element)
    this.components.set(element, component)
  }

  elementOf(component: ComponentStruct): HTMLElement | undefined {
    return this.elements.get(toRaw(component))
  }

  /** The innermost component that draws the element or what lies around it. */
  componentAt(element: Element | null): ComponentStruct | undefined {
    for (let at = element; at; at = at.parentElement) {
      const component = this.components.get(at)
      if (component) return component
    }
    return undefined
  }
}

export interface Drawing {
  elements: DrawnElements
  /** Is being dragged. */
  readonly lifted?: ComponentStruct
}

export const drawingKey: InjectionKey<Drawing> = Symbol('drawing')
