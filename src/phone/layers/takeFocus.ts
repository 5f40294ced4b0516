/**
 * Brings the keyboard and the screen reader to the dialog that has just come up in a place. The answered
 * function takes them back to where they were.
 */
export function takeFocus(place: Element): () => void {
  const before = document.activeElement
  const dialogs = [...place.querySelectorAll<HTMLElement>('[role=dialog], [role=alertdialog]')]
  const dialog = dialogs.findLast((element) => element.getClientRects().length > 0)
  // One of its fields may have the focus already.
  if (dialog && !dialog.contains(before)) {
    if (!dialog.hasAttribute('tabindex')) dialog.tabIndex = -1
    dialog.focus({ preventScroll: true })
  }
  return () => {
    const { activeElement } = document
    const isElsewhere = activeElement !== document.body && !dialog?.contains(activeElement)
    if (!isElsewhere && before instanceof HTMLElement) before.focus({ preventScroll: true })
  }
}
