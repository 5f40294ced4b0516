/** What should be playing, whether the browser lets it or not. */
const wanted = new WeakSet<HTMLMediaElement>()

/** Browsers start no sound before the person has touched the page. It then starts at his next tap. */
export async function playMedia(media: HTMLMediaElement): Promise<void> {
  wanted.add(media)
  // What was lost on its way is not fetched again by itself.
  if (media.error) media.load()
  try {
    await media.play()
  } catch (error) {
    if ((error as Error).name !== 'NotAllowedError') return
    const playIfWanted = () => {
      if (wanted.has(media) && media.isConnected) void playMedia(media)
    }
    addEventListener('click', playIfWanted, { capture: true, once: true })
  }
}

export function pauseMedia(media: HTMLMediaElement): void {
  wanted.delete(media)
  media.pause()
}
