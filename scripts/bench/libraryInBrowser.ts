import { frame } from './frames'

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
