import type { Page, Route } from 'playwright-core'
import { afterAll, afterEach, beforeAll, expect, it } from 'vitest'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { type App, owner, startApp } from './app'
import { photo } from './designerPage'
import { chooseFiles } from './phonePage'

const { ORLITH_REPOSITORY_UPLOAD_CAPTCHA } = UserGroupConstants.Attribute

const LATE = 3000

/** Asks the gateway itself, as the person of the row in the group where he starts. */
type Ask = (method: string, params?: Record<string, unknown>) => Promise<any> // eslint-disable-line @typescript-eslint/no-explicit-any -- every method answers other records

interface Case {
  title: string
  /** Part of the method's name. */
  method: string
  /** Cut: the call never arrives. Lost: it does, but its answer doesn't. Late: its answer takes some seconds. */
  fate: 'cut' | 'lost' | 'late'
  /** How many calls it hits, the first ones after `opens`; without a number one. */
  times?: number
  /** The owner of the demo company unless somebody else is named. */
  who?: { mobile: string }
  /** The way to the form, while all goes well. */
  opens?(page: Page): Promise<unknown>
  does(page: Page): Promise<unknown>
  /** What stands at the gateway afterwards. Asked until it is as it should be, or for too long. */
  reads(ask: Ask): Promise<unknown>
  stands: unknown
}

const front = (page: Page) => page.locator('[data-page]:not([inert])')
const row = (page: Page, text: string) => front(page).locator('.vy-list-item', { hasText: text }).first()
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()
const says = (page: Page, text: string) => page.getByText(text).first().waitFor()

async function openColleague(page: Page, name: string) {
  await page.getByRole('button', { name: '切换身份' }).click()
  await page.locator('.manage-slider__group', { hasText: '栖木家居' }).click()
  await row(page, '组织成员预览').click()
  await row(page, name).waitFor()
}

/** As at sign-in: nobody knows yet in which group he works. */
async function startWithoutGroup(page: Page) {
  await page.evaluate(() => {
    for (const key of Object.keys(localStorage))
      if (key.includes('currentGroup')) localStorage.removeItem(key)
  })
  await page.reload()
}

const manage = 'tamsel.drovane.spread.manage.'

async function departmentsOf(ask: Ask, name: string): Promise<string[]> {
  const { data: company } = await ask(`${manage}authorize.get_employee_group`)
  const { datalist: staff } = await ask(`${manage}manager.get_employee_list`)
  const { uid } = staff.find((colleague: { name: string }) => colleague.name === name)
  const { groupIds } = (await ask(`${manage}manager.get_by_uid`, { uid })).data
  return company.childrens
    .filter(({ id }: { id: number }) => groupIds.includes(id))
    .map(({ groupName }: { groupName: string }) => groupName)
}

/**
 * One row for each form that could store what it has not read. All share one gateway, so each changes a person or
 * thing of its own, and in such a way that it can run twice.
 */
const cases: Case[] = [
  {
    title: 'a colleague stays in his department when the departments could not be read',
    method: 'authorize.get_employee_group',
    fate: 'cut',
    opens: (page) => openColleague(page, '孙浩然'),
    async does(page) {
      await row(page, '孙浩然').click()
      await row(page, '分组').filter({ hasText: '点击重新加载' }).click()
      await page.getByText('选择分组').waitFor()
      await tap(page, '确定')
      await says(page, '分组设置成功！')
    },
    reads: (ask) => departmentsOf(ask, '孙浩然'),
    stands: ['销售部'],
  },
  {
    title: 'an album belongs to the company, though the groups could not be read at sign-in',
    method: 'manager.get_root_group_list',
    fate: 'cut',
    async does(page) {
      await startWithoutGroup(page)
      await tap(page, '新建')
      await tap(page, '图片画册')
      const album = () => page.getByText('相册', { exact: true }).click()
      await chooseFiles(page, album, await photo('a.jpg', 'red'))
      await page.getByPlaceholder('标题').fill('展厅合影')
      await tap(page, '发布')
      await says(page, '发布成功！')
      await tap(page, '确定')
      await page.getByRole('button', { name: '切换身份 栖木家居' }).waitFor()
    },
    async reads(ask) {
      const query = { fileName: '展厅合影' }
      const { datalist } = await ask('tamsel.drovane.spread.material.specimen.get_list_by_query', { query })
      return datalist.map(({ ownerGid }: { ownerGid: number }) => ownerGid > 0)
    },
    stands: [true],
  },
  {
    title: 'a shared album is closed again to people with a code, though opening it was reported as failed',
    method: 'user.group.edit',
    fate: 'lost',
    async opens(page) {
      await tap(page, '切换身份 栖木家居')
      await page.locator('.manage-slider__group', { hasText: '栖木家居' }).click()
      await page.getByRole('switch', { name: '组织管理' }).click()
      await row(page, '隐私设置').click()
    },
    async does(page) {
      await page.getByRole('radio', { name: '限时上传码上传' }).click()
      await says(page, '请求中断')
      await says(page, '上传码：')
      await page.getByRole('radio', { name: '仅限管理员上传' }).click()
    },
    async reads(ask) {
      const { datalist } = await ask(`${manage}manager.get_root_group_list`, { type: 'owner' })
      const { attribute } = datalist.find(({ shortName }: { shortName: string }) => shortName === '栖木家居')
      return ORLITH_REPOSITORY_UPLOAD_CAPTCHA.isAttrIn(attribute)
    },
    stands: false,
  },
]

let app: App
beforeAll(async () => {
  app = await startApp()
})
afterAll(() => app.close())
afterEach(() => Promise.all(app.browser.contexts().map((context) => context.close())))

/** A frame of the page, such as the designer, calls through the same context. */
async function hurt(page: Page, { method, fate, times = 1 }: Case): Promise<void> {
  let left = times
  await page.context().route('**/gateway/api*', async (route: Route) => {
    const request = route.request()
    const isHit = decodeURIComponent(request.url() + (request.postData() ?? '')).includes(method)
    if (!isHit || left <= 0) return route.fallback()
    left--
    if (fate === 'cut') return route.abort()
    const response = await route.fetch()
    if (fate === 'lost') return route.abort()
    await new Promise((resolve) => setTimeout(resolve, LATE))
    // By then the page may be gone.
    await route.fulfill({ response }).catch(() => undefined)
  })
}

it.each(cases)('$title', async (row) => {
  const { who = owner, opens, does, reads, stands } = row
  const { page, signIn } = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  await signIn(who)
  await opens?.(page)
  await hurt(page, row)
  await does(page)

  const session = await app.gateway.signIn(who.mobile)
  const ask: Ask = (method, params) => app.gateway.call(method, { session, ...params })
  await expect.poll(() => reads(ask)).toEqual(stands)
})
