import {
  type Browser,
  type BrowserContextOptions,
  chromium,
  type LaunchOptions,
  type Page,
} from 'playwright-core'
import { demoSignIns } from '../gateway/demo/index'
import { startTestGateway } from '../gateway/testing'
import { type Build, folderOf } from './builds'

export const [owner, customer] = demoSignIns

/** The phone of somebody who has just installed the app. */
export interface Phone {
  page: Page
  signIn(person?: { mobile: string }): Promise<void>
}

/**
 * A built app with a fresh gateway of its own. Each phone is a browser profile of its own.
 * Pages come and go without sliding. A page above hides the ones below from `getByRole`.
 */
export async function startApp(build: Build = 'app', launch: LaunchOptions = {}) {
  const gateway = await startTestGateway({ app: folderOf(build) })
  const browser: Browser = await chromium.launch({ executablePath: process.env.CHROMIUM, ...launch })

  return {
    gateway,
    address: gateway.address,
    browser,

    /** `path` is what stands behind the "#", for example "/pages/dev/kit". */
    async openPhone(path = '', options: BrowserContextOptions = {}): Promise<Phone> {
      const context = await browser.newContext({
        viewport: { width: 390, height: 844 },
        hasTouch: true,
        isMobile: true,
        reducedMotion: 'reduce',
        ...options,
      })
      const page = await context.newPage()
      await page.goto(`${gateway.address}/#${path}`)
      return { page, signIn: (person = owner) => signIn(page, person.mobile, gateway.password) }
    },

    async close(): Promise<void> {
      await browser.close()
      await gateway.close()
    },
  }
}

export type App = Awaited<ReturnType<typeof startApp>>

async function signIn(page: Page, mobile: string, password: string): Promise<void> {
  await page.getByLabel('手机号').fill(mobile)
  await page.getByLabel('密码').fill(password)
  await page.getByRole('button', { name: '登录' }).click()
  await page.getByRole('button', { name: '云媒体' }).waitFor()
}
