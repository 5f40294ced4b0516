import type { FrameLocator, Page } from 'playwright-core'
import { type App, owner } from './app'

export const PHONE_PAGE = '/pages/dev/phone'

/** The trial page on which any utility can be called by its name. */
export async function openPhonePage(app: App, person = owner): Promise<Page> {
  const { page, signIn } = await app.openPhone()
  await signIn(person)
  await page.evaluate((path) => (location.hash = path), PHONE_PAGE)
  await page.getByLabel('调用').waitFor()
  return page
}

export async function call(place: Page | FrameLocator, name: string, ...args: unknown[]): Promise<void> {
  await place.getByLabel('调用').fill(name)
  await place.getByLabel('参数').fill(JSON.stringify(args))
  await place.getByRole('button', { name: '调用', exact: true }).click()
}

/** What the latest call has told under a label so far: the values of each line. */
export async function reportedValues(place: Page | FrameLocator, label: string): Promise<unknown[][]> {
  const lines = place
    .locator('.phone-page__call')
    .first()
    .locator('.phone-page__line', {
      has: place.locator('b').getByText(label, { exact: true }),
    })
  await lines.first().waitFor()
  const texts = await lines.locator('pre').allTextContents()
  return texts.map((text) => JSON.parse(`[${text.replace(/^undefined/, 'null')}]`) as unknown[])
}

/** The same where each line has one value. */
export async function reported(place: Page | FrameLocator, label = '返回'): Promise<unknown[]> {
  return (await reportedValues(place, label)).map(([value]) => value)
}

export async function chooseFiles(
  page: Page,
  open: () => Promise<unknown>,
  ...files: { name: string; buffer: Buffer; mimeType?: string }[]
): Promise<void> {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), open()])
  await chooser.setFiles(
    files.map((file) => ({
      mimeType: file.name.endsWith('.pdf') ? 'application/pdf' : 'image/png',
      ...file,
    })),
  )
}
