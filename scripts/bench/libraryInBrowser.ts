import { frame } from './frames'

export * from './framesInBrowser'

// Runs in the browser, on the page that shows the media library by time.

const FULL_SCREEN = 8

/** Resolves when another view than the one with this title has filled the screen with pictures. */
export async function allStand(former: string): Promise<void> {
  for (;;) {
    const view = [...document.querySelectorAll('.time-scroll')].find((view) => view.getClientRects().length)
    const pictures = [...(view?.querySelectorAll('img') ?? [])].filter((picture) => {
      const { top, bottom } = picture.getBoundingClientRect()
      return top < innerHeight && bottom > 0
    })
    const isNew = view?.querySelector('.time-scroll__title')?.textContent !== former
    if (
      isNew &&
      pictures.length > FULL_SCREEN &&
      pictures.every(({ complete, naturalWidth }) => complete && naturalWidth)
    )
      return
    await frame()
  }
}

/** Puts so many pictures of the view in front into a grid that does nothing else, in the place of the app. */
export function showBareGrid(count: number): void {
  const tiles = [...document.querySelectorAll<HTMLImageElement>('.resource-item > img[src]')]
  const grid = document.createElement('div')
  grid.style.cssText =
    'position: fixed; inset: 0; overflow: auto; display: grid; grid-template-columns: repeat(4, 1fr); gap: 2px'
  for (let index = 0; index < count; index++) {
    const picture = new Image()
    picture.loading = 'lazy'
    picture.style.cssText = 'width: 100%; aspect-ratio: 1; object-fit: cover'
    picture.src = tiles[index % tiles.length].src
    grid.append(picture)
  }
  document.body.replaceChildren(grid)
}
