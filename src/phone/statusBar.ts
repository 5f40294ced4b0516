/** "light" stands for light text, on the app's colour; "dark" for dark text, on the colour of the pages. */
export function setStatusBarStyle(style: 'light' | 'dark'): void {
  // The phone shows the colour of its outermost page, which may hold this one in a frame.
  const { document } = window.top ?? window
  const colours = getComputedStyle(document.documentElement)
  const colour = colours.getPropertyValue(style === 'light' ? '--color-primary' : '--color-page')
  document.querySelector('meta[name=theme-color]')?.setAttribute('content', colour.trim())
}
