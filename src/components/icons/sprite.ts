let isLoading = false

/** Puts the symbols that `vy-icon-svg` refers to into the document, once. */
export async function loadSprite(): Promise<void> {
  if (isLoading) return
  isLoading = true
  try {
    const { default: sprite } = await import('virtual:iconSprite')
    document.body.insertAdjacentHTML('afterbegin', sprite)
  } catch (error) {
    isLoading = false
    console.warn('the icons could not be loaded', error)
  }
}
