export type Box = Pick<DOMRect, 'top' | 'bottom' | 'left' | 'right'>

/** In pixels. */
const STEP = 4
const GAP = 8

const overlap = (from: number, to: number, otherFrom: number, otherTo: number) =>
  Math.max(0, Math.min(to, otherTo) - Math.max(from, otherFrom))

/**
 * The height at which the middle of a toast covers nothing that a person uses, as near to the middle of the area as
 * there is one. Where everything is full, it covers as little as it can.
 */
export function findToastPlace(
  area: Box,
  toast: { width: number; height: number },
  used: readonly Box[],
): number {
  const middle = (area.top + area.bottom) / 2
  const left = (area.left + area.right - toast.width) / 2
  const reach = toast.height / 2 + GAP
  const covered = (height: number) =>
    used.reduce(
      (sum, box) =>
        sum +
        overlap(left, left + toast.width, box.left, box.right) *
          overlap(height - reach, height + reach, box.top, box.bottom),
      0,
    )
  let best = { height: middle, covered: covered(middle) }
  for (let way = STEP; middle - way - reach >= area.top && best.covered > 0; way += STEP) {
    for (const height of [middle - way, middle + way]) {
      const next = covered(height)
      if (next < best.covered) best = { height, covered: next }
    }
  }
  return best.height
}

const USED = 'button, a[href], input, textarea, select, [contenteditable], [role=button], [tabindex="0"]'

/** What can be used on the screen, without what lies behind something else and what fills the screen itself. */
export function usedBoxes({ top, bottom }: Box): Box[] {
  const boxes: Box[] = []
  for (const element of document.querySelectorAll(USED)) {
    const box = element.getBoundingClientRect()
    if (!box.width || box.bottom <= top || box.top >= bottom || box.height > (bottom - top) / 2) continue
    const x = (box.left + box.right) / 2
    const y = (Math.max(box.top, top) + Math.min(box.bottom, bottom)) / 2
    // While pages change, a shield lies over them all.
    const seen = document.elementsFromPoint(x, y).find((each) => !each.matches('.page-stack__shield'))
    if (seen && (element.contains(seen) || seen.contains(element))) boxes.push(box)
  }
  return boxes
}
