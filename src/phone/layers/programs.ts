/**
 * The designer runs in a frame of the main app's page. What concerns every program on the phone is raised
 * on the outermost window, which all of them can reach.
 */
const screen = (window.top ?? window) as Window

export const isOutermost = screen === window

/** Answers whether a listener took the event by `preventDefault`. */
export function tellPrograms(name: string, detail?: unknown): boolean {
  return !screen.dispatchEvent(new CustomEvent(`phone:${name}`, { detail, cancelable: true }))
}

/** Listens for as long as this program runs. */
export function onPhone<Detail>(name: string, handler: (event: CustomEvent<Detail>) => void): void {
  const listener = handler as (event: Event) => void
  screen.addEventListener(`phone:${name}`, listener)
  if (!isOutermost) {
    addEventListener('pagehide', () => screen.removeEventListener(`phone:${name}`, listener))
  }
}
