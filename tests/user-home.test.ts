/*
 * Opens one person's home page in a phone-sized browser and checks what a visitor and the owner
 * get to see there. The tests share one running app, so the background chosen in the last test
 * stays for whatever runs after it. Most go through openHomeOf, which signs a person in, moves to
 * the page by its hash and returns once the content is there.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type App, customer, owner, startApp } from './app'

let app: App
beforeAll(async () => {
  app = await startApp()
})
afterAll(() => app.close())

const home = (page: Page) => page.locator('.user-home')
/**
 * The label picks the entry. Its text starts with the number, so the tests match with an anchored
 * pattern such as /^0/.
 */
const count = (page: Page, label: string) => home(page).locator('.user-home__counts > *', { hasText: label })

async function openHomeOf(uid: number, person: { mobile: string }): Promise<Page> {
  const { page, signIn } = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  await signIn(person)
  // The person travels as JSON inside the hash's query, so quotes and Chinese characters have to
  // be encoded.
  const user = encodeURIComponent(JSON.stringify({ uid, name: '陈建国' }))
  await page.evaluate((address) => (location.hash = address), `#/pages/address-book/user/home?user=${user}`)
  await home(page).getByText('好木头，住得久').waitFor()
  return page
}

it('shows a visitor what somebody offers, and whom he knows', async () => {
  const page = await openHomeOf(1001, customer)
  // One count that fails takes nothing else along.
  await page.route('**/*get_aggs*', (route) => route.abort())
  // openHomeOf has already loaded the counts, and a route only catches later requests, so the page
  // must ask again.
  await page.reload()
  await home(page).locator('.material-card').first().waitFor()
  await expect.poll(() => count(page, '粉丝').innerText()).toMatch(/^[1-9]/)
  await expect.poll(() => count(page, '浏览').innerText()).toMatch(/^0/)

  await count(page, '粉丝').click()
  const people = page.getByRole('dialog', { name: /^粉丝/ })
  await people.getByText('周雨桐').waitFor()
  await people.getByText(/^关注/).last().click()
  await page.getByRole('dialog', { name: /^关注/ }).locator('.vy-list-item').first().waitFor()
  await page.goBack()
  await people.waitFor({ state: 'detached' })
  await home(page).getByText('收藏', { exact: true }).click()
  await home(page).locator('.material-card').first().waitFor()
  expect(await home(page).getByRole('button', { name: '更换背景图' }).count()).toBe(0)
})

it('shows all days of a shared album, each once', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const user = encodeURIComponent(JSON.stringify({ uid: 1002, name: '周雨桐' }))
  await page.evaluate((address) => (location.hash = address), `#/pages/address-book/user/home?user=${user}`)
  await home(page).getByText('共享相册').click()
  const days = home(page).locator('.user-resource__title')
  await days.first().waitFor()
  // Wheel events go to whatever lies under the pointer, so it has to rest on the list first.
  await page.mouse.move(200, 600)
  await expect
    .poll(
      async () => {
        await page.mouse.wheel(0, 3000)
        return home(page).getByText('没有更多了').count()
      },
      // Steps without a pause are one movement, which loads one page.
      { interval: 300 },
    )
    .toBe(1)
  const titles = await days.allTextContents()
  // A day split between two loaded pages would show its title twice: 13 titles with 12 different
  // ones give [13, 12].
  expect([titles.length, new Set(titles).size]).toEqual([12, 12])
})

it('lets its owner choose a background, which visitors see', async () => {
  const page = await openHomeOf(1001, owner)
  const background = (of: Page) =>
    home(of)
      .locator('.user-home__background')
      .evaluate((element) => getComputedStyle(element).backgroundImage)
  await home(page).getByRole('button', { name: '更换背景图' }).click()
  await page.getByRole('button', { name: '背景图3' }).click()
  await expect.poll(() => background(page)).toContain('home_0010_3.jpg')

  // A second page with another person signed in shows that the choice was stored, not just drawn
  // on the owner's page.
  const visitor = await openHomeOf(1001, customer)
  await expect.poll(() => background(visitor)).toContain('home_0010_3.jpg')
})
