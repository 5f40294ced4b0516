import type { BrowserContextOptions, Locator, Page } from 'playwright-core'
import type { startApp } from './app'

/** Opens the kit page at the section of a component, in the build with the trial pages. */
export async function openKit(
  app: Awaited<ReturnType<typeof startApp>>,
  show: string,
  { rows = 45, ...options }: BrowserContextOptions & { rows?: number } = {},
): Promise<{ page: Page; section: Locator }> {
  const { page, signIn } = await app.openPhone('', options)
  await signIn()
  await page.evaluate((address) => (location.hash = address), `#/pages/dev/kit?show=${show}&rows=${rows}`)
  return { page, section: page.locator(`#${show}`) }
}

/** The events that the components of a section have raised. */
export const eventsOf = (section: Locator) => section.locator('.kit-page__events li').allInnerTexts()
