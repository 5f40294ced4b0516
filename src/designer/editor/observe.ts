type Observe = <T extends object>(value: T) => T

/** Passes on a value through which its changes are seen by whoever draws it. */
export let observe: Observe = (value) => value

/** The editor itself knows nothing of drawing. Who draws its pages says here how he sees their changes. */
export function observeWith(observer: (value: object) => object): void {
  observe = observer as Observe
}
