/** Not the masks of ready-made pop-ups. */
const FOCUSABLE =
  ':is(a[href], button, input, select, textarea, iframe, video, audio, [contenteditable], [tabindex]):not(:disabled, .van-overlay)'

/** What stands in front and keeps the keyboard, in the order in which it came up. */
const fronts: Element[] = []

const isVisible = (element: Element) =>
  element.getClientRects().length > 0 && getComputedStyle(element).visibility !== 'hidden'

const isUsable = (element: Element) => isVisible(element) && !element.closest('[inert]')

const groupOf = (element?: Element | null) =>
  element instanceof HTMLInputElement && element.type === 'radio' ? element.name || element : element

/** The browser moves the focus; only at the edge of what stands in front it would leave that. */
addEventListener('keydown', (event) => {
  const front = event.key === 'Tab' && fronts.findLast(isUsable)
  if (!front) return
  const places = [...front.querySelectorAll<HTMLElement>(FOCUSABLE)].filter(
    (element) => element.tabIndex >= 0 && isUsable(element),
  )
  if (event.shiftKey) places.reverse()
  const active = document.activeElement as HTMLElement
  if (places.includes(active) && groupOf(active) !== groupOf(places.at(-1))) return
  event.preventDefault()
  places[0]?.focus()
})

/**
 * Brings the keyboard and the screen reader to the dialog that has just come up in a place, and keeps them there. The
 * answered function takes them back to where they were before.
 */
export function takeFocus(place: Element, before: Element | null): () => void {
  const dialogs = [...place.querySelectorAll<HTMLElement>('[role=dialog], [role=alertdialog]')]
  const frontOf = (element: Element) => element.closest('.vy-layer, .vy-dialog-box') ?? element
  const dialog = dialogs.findLast((element) => isVisible(element) && !fronts.includes(frontOf(element)))
  if (!dialog) return () => {}
  const front = frontOf(dialog)
  fronts.push(front)
  // One of its fields may have the focus already.
  if (!front.contains(document.activeElement)) {
    if (!dialog.hasAttribute('tabindex')) dialog.tabIndex = -1
    dialog.focus({ preventScroll: true })
  }
  return () => {
    const index = fronts.indexOf(front)
    if (index < 0) return
    fronts.splice(index, 1)
    const { activeElement } = document
    const isElsewhere = activeElement !== document.body && !front.contains(activeElement)
    if (!isElsewhere && before instanceof HTMLElement) before.focus({ preventScroll: true })
  }
}
