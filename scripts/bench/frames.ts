// Runs in the browser.

export const frame = () => new Promise<number>((resolve) => requestAnimationFrame(resolve))

/** Resolves when the frame that is being made has been drawn. */
export function afterFrame(): Promise<void> {
  return new Promise((resolve) => {
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = () => resolve()
    port2.postMessage(null)
  })
}
