import { isOutermost, onPhone, tellPrograms } from './programs'

/** Something in front of a page that takes the phone's back key. */
export interface Holder {
  /** Below zero, where no page has its id. */
  id: number
  /** The page that it stands on and goes with. Without one it stands in front of all pages. */
  page?: number
  onPress: () => void
  /** A menu or dialog, which the Escape key closes too. */
  isLayer: boolean
}

type HolderOptions = Partial<Pick<Holder, 'page' | 'isLayer'>>

/** From the bottom up. The outermost program keeps those of all programs. */
export let holders: readonly Holder[] = []

let lastId = 0
let tellChange = () => {}

/** For the one who brings the browser's history in line. */
export function watchHolders(onChange: () => void): void {
  tellChange = onChange
}

function change(changed: readonly Holder[]): void {
  holders = changed
  tellChange()
}

if (isOutermost) {
  onPhone<Holder>('holdBackKey', ({ detail }) => {
    detail.id = --lastId
    change([...holders, detail])
  })
  onPhone<Holder>('releaseBackKey', ({ detail }) => {
    if (holders.includes(detail)) change(holders.filter((holder) => holder !== detail))
  })
}

addEventListener('keydown', ({ key, isComposing }) => {
  if (key === 'Escape' && !isComposing) tellPrograms('escape')
})

/** The page of the main app on which this program runs in a frame. */
function outerPage(): number | undefined {
  const page = window.frameElement?.closest<HTMLElement>('[data-page]')
  return page ? Number(page.dataset.page) : undefined
}

/**
 * From now on the back key runs `onPress` instead of leaving the page, until the answered function is
 * called. Who came last is asked first. In components `closeOnBack` does this.
 */
export function holdBackKey(onPress: () => void, { page, isLayer = false }: HolderOptions = {}): () => void {
  const holder: Holder = { id: 0, page: isOutermost ? page : outerPage(), onPress, isLayer }
  const release = () => {
    removeEventListener('pagehide', release)
    tellPrograms('releaseBackKey', holder)
  }
  tellPrograms('holdBackKey', holder)
  if (!isOutermost) addEventListener('pagehide', release)
  return release
}
