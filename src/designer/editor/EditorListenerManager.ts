import type { EditorComponent } from './EditorComponent'

/** News of the selection: the operation, and the component with its kind where there is one. */
export type EditorListener = (oper: string, type?: string, component?: EditorComponent) => void

/** Tells the panels of the designer what happens to the selection. */
export class EditorListenerManager {
  readonly listeners = new Map<number, EditorListener>()
  private nextId = 0

  /** Answers the id by which the listener is removed again. */
  register(listener: EditorListener): number {
    this.listeners.set(this.nextId, listener)
    return this.nextId++
  }

  remove(id: number): void {
    this.listeners.delete(id)
  }

  /** Listeners run at once, in the order of their registration. One that fails ends the call. */
  call(oper: string, type?: string, component?: EditorComponent): void {
    for (const listener of [...this.listeners.values()]) listener(oper, type, component)
  }
}
