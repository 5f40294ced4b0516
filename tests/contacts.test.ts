/*
 * Walks through the address book as the owner and as a colleague: groups, details, contacts added
 * by hand, search, tags and followers. Each test signs in on a fresh phone, but the app and its
 * data are shared, so what one test changes is there for those after it and exact numbers can
 * depend on their order. One test writes followers straight into the gateway's database instead of
 * making them by hand.
 */
import type { Locator, Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, describe, expect, it } from 'vitest'
import { UserRelationConstants } from '@/constants/UserRelationConstants'
import { findAccountByMobile } from '../gateway/store/accounts'
import { openDatabase } from '../gateway/store/database'
import { changeRelation } from '../gateway/store/relations'
import { type App, owner, startApp } from './app'
import { drag } from './touch'

const { FOLLOW } = UserRelationConstants.Attribute
const colleague = { mobile: '13800001101' }

let app: App
beforeAll(async () => {
  app = await startApp()
})
afterAll(() => app.close())
afterEach(() => Promise.all(app.browser.contexts().map((context) => context.close())))

/**
 * Opens the address book of one group and returns once a contact is drawn. The group is switched
 * only if the button does not name it already.
 */
async function openBook({ person = owner as { mobile: string }, group = '栖木家居' } = {}): Promise<Page> {
  const { page, signIn } = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  await signIn(person)
  await page.getByRole('button', { name: '通讯录' }).click()
  const current = page.getByRole('button', { name: '切换身份' })
  if (!(await current.innerText()).includes(group)) {
    await current.click()
    await page.getByRole('radio', { name: group, exact: true }).click()
    // Without this wait, the contacts of the former group could satisfy the next one.
    await current.filter({ hasText: group }).waitFor()
  }
  await contacts(page).first().waitFor()
  return page
}
/** Of the page in front, or of what lies on it. */
const row = (place: Page | Locator, text: string) =>
  place
    .locator('url' in place ? '[data-page]:not([inert]) .vy-list-item' : '.vy-list-item')
    .filter({ hasText: text })
const layer = (page: Page, name: string) => page.getByRole('dialog', { name })
/**
 * Just the people in the indexed list. Entries such as 新的联系人 or 标签 are found with `row`.
 */
const contacts = (page: Page) => page.locator('.linkman-list .vy-indexed-list .vy-list-item')
/**
 * Pages and layers that lie behind can have buttons of the same name, such as 确定. The last one in
 * the document is taken for the one in front.
 */
const tap = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click()
/** Answers the question in front. */
const agree = (page: Page) => page.locator('.van-dialog').getByRole('button', { name: '确定' }).click()
const says = (page: Page, text: string) => page.getByText(text).waitFor()

/**
 * Swipes to the left over half the row's width: in a row 300 wide that starts at 0, from 240 to
 * 90. The row is scrolled into view first, because the touch needs a point on the screen.
 */
async function swipe(page: Page, item: Locator): Promise<void> {
  await item.scrollIntoViewIfNeeded()
  const { x, y, width, height } = (await item.boundingBox())!
  await drag(page, { x: x + width * 0.8, y: y + height / 2 }, { x: x + width * 0.3, y: y + height / 2 })
}
/** Of a long list only what is near the visible part is drawn. */
const toEnd = (page: Page) =>
  page.locator('.linkman-list .vy-scroll__area').evaluate((area) => area.scrollTo(0, area.scrollHeight))

it('keeps the address book in step with what is noted about a contact', async () => {
  const page = await openBook()
  const groups = ['装修公司(1)', '民宿酒店(2)', '设计师(2)', '供应商(1)']
  for (const group of groups) await row(page, group).waitFor()
  const group = page.locator('.swipe-row').filter({ hasText: groups[0] })
  // The group still has one member, so deleting it must be refused.
  await swipe(page, group)
  await group.getByRole('button', { name: '删除' }).click()
  await says(page, '请先将组内所有联系人移除')
  await agree(page)

  await contacts(page).filter({ hasText: '方远' }).click()
  await row(page, '手机').click()
  const field = page.getByPlaceholder('请输入手机')
  await field.fill('12345')
  await tap(page, '确定')
  // A refused number leaves the field open, so the right one is typed into the same place.
  await says(page, '手机号码格式不正确！')
  await field.fill('13900001205')
  await tap(page, '确定')
  await row(page, '手机').filter({ hasText: '13900001205' }).waitFor()

  await row(page, '分组').filter({ hasText: '民宿酒店' }).click()
  const choice = page.getByRole('dialog')
  // His present group is tapped as well as the new one, and he ends up in both.
  await choice.getByText('民宿酒店(2)').click()
  await choice.getByText('设计师(2)').click()
  await tap(page, '确定')
  await row(page, '分组').filter({ hasText: '民宿酒店,设计师' }).waitFor()
  await page.goBack()
  // The page behind has to follow: 设计师 goes from 2 to 3, and the list shows the new number.
  await row(page, '设计师(3)').waitFor()
  await contacts(page).filter({ hasText: '13900001205' }).waitFor()
})

describe('a contact typed in by hand', () => {
  const openForm = async (page: Page) => {
    await row(page, '新的联系人').click()
    await row(page, '添加新的客户').click()
  }
  const fill = (page: Page, field: string, text: string) => page.getByPlaceholder(field).fill(text)

  it('is filled in from his number', async () => {
    const page = await openBook()
    await openForm(page)
    // Only the number is typed. Name and position are then taken from the account that has it.
    await fill(page, '手机号码', '13800001306')
    await says(page, '用户已经存在')
    expect(await page.getByPlaceholder('联系人名称').inputValue()).toBe('余文乐')
    expect(await page.getByPlaceholder('职位').inputValue()).toBe('建材经销商')
    await tap(page, '保存')
    await row(page, '添加新的客户').waitFor()
    await page.goBack()
    // The new contact stands far down the list and is not drawn until it is scrolled there.
    await toEnd(page)
    await contacts(page).filter({ hasText: '余文乐' }).waitFor()
  })

  it('keeps what was noted about him, where he is one already', async () => {
    const page = await openBook()
    await openForm(page)
    // Just a name and the number of an existing contact are entered. Saving changes the name and
    // must leave organisation, position and address as they were.
    await fill(page, '联系人名称', '蔡工')
    await fill(page, '手机号码', '13800001203')
    await tap(page, '保存')
    await row(page, '添加新的客户').waitFor()
    await page.goBack()
    await contacts(page).filter({ hasText: '蔡工' }).click()
    await row(page, '组织').filter({ hasText: '明哲建筑设计事务所' }).waitFor()
    await row(page, '职务').filter({ hasText: '主案设计师' }).waitFor()
    await row(page, '地址').filter({ hasText: '上海市静安区威海路755号' }).waitFor()
  })

  it('is not lost without a network', async () => {
    const page = await openBook()
    await openForm(page)
    await fill(page, '联系人名称', '毛小姐')
    // The network goes after the form is filled. The failed save keeps the form open with its
    // text, so the second tap saves the same entry.
    await page.context().setOffline(true)
    await tap(page, '保存')
    await page.locator('.van-toast').waitFor()
    expect(await page.getByPlaceholder('联系人名称').inputValue()).toBe('毛小姐')
    await page.context().setOffline(false)
    await tap(page, '保存')
    await row(page, '添加新的客户').waitFor()
  })
})

it('finds contacts by a word, and none who has been removed', async () => {
  const page = await openBook()
  const search = async (text: string) => {
    await page.getByRole('button', { name: '搜索' }).click()
    await page.getByPlaceholder('请输入关键字').fill(text)
  }
  await search('火星')
  await says(page, '暂无内容')
  await page.getByPlaceholder('请输入关键字').fill('设计')
  // An empty text matches any row, so this counts the results on the page in front. It is polled
  // because the former result may still be showing.
  await expect.poll(() => row(page, '').count()).toBe(2)
  await page.getByPlaceholder('请输入关键字').fill('王海涛')
  await row(page, '王海涛').click()
  await tap(page, '删除联系人')
  await says(page, '是否真的删除该联系人？')
  await agree(page)
  await contacts(page).filter({ hasText: '王海涛' }).waitFor({ state: 'detached' })
  // Searched again after the removal, since the list and the search could disagree about him.
  await search('王海涛')
  await says(page, '暂无内容')
  await page.goBack()
  await row(page, '标签').first().click()
  await row(page, '业主 (3)').waitFor()
})

describe('a tag', () => {
  const name = (page: Page) => page.getByPlaceholder('设置标签名称')
  const openTags = async (page: Page) => {
    await row(page, '标签').first().click()
    await row(page, '设计师').waitFor()
  }

  it('needs people, and gets another name for all of them', async () => {
    const page = await openBook()
    await openTags(page)
    await tap(page, '新建标签')
    await name(page).fill('样品间')
    await tap(page, '确定')
    await says(page, '标签下需添加成员才能生效！')
    await agree(page)
    // Given a layer instead of the page, `row` looks inside it alone and passes over rows with the
    // same text behind it.
    await row(layer(page, '新建标签'), '添加成员').click()
    for (const person of ['安晓东', '邓丽华']) await row(layer(page, '选择联系人'), person).click()
    // The button carries the number of people chosen. Its exact name also tells it from the plain
    // 确定 of the layer below.
    await tap(page, '确定(2)')
    await says(page, '标签成员 (2)')
    await tap(page, '确定')
    await row(page, '样品间 (2)').filter({ hasText: '安晓东' }).filter({ hasText: '邓丽华' }).click()
    await layer(page, '设置标签').waitFor()
    await name(page).last().fill('样品')
    await tap(page, '确定')
    await row(page, '样品 (2)').waitFor()
    await page.goBack()
    // The exact match matters: 样品 is also the beginning of the former name 样品间, which would pass
    // otherwise.
    await contacts(page).filter({ hasText: '安晓东' }).getByText('样品', { exact: true }).waitFor()
  })

  it('is gone with the last who had it', async () => {
    const page = await openBook()
    await openTags(page)
    await row(page, '学校 (1)').click()
    const member = layer(page, '设置标签').locator('.swipe-row')
    await swipe(page, member)
    await member.getByRole('button', { name: '删除' }).click()
    await agree(page)
    await says(page, '标签成员 (0)')
    // Left by 取消 on purpose: the member's removal took effect when it was confirmed, and the tag,
    // now without people, is gone all the same.
    await layer(page, '设置标签').getByRole('button', { name: '取消' }).click()
    await row(page, '学校').waitFor({ state: 'detached' })
  })
})

it('makes contacts of followers, in one’s own group', async () => {
  const page = await openBook({ group: '我' })
  expect(await contacts(page).count()).toBe(5)
  await page.locator('.vy-list-item__icon--dot').waitFor()
  await row(page, '新的联系人').click()
  // Three followers can be added and four are contacts already. Adding one leaves two buttons.
  await expect.poll(() => page.getByRole('button', { name: '添加', exact: true }).count()).toBe(3)
  expect(await page.getByText('已添加').count()).toBe(4)
  await row(page, '魏小川').getByRole('button', { name: '添加' }).click()
  await tap(page, '添加到联系人')
  await row(page, '魏小川').getByText('已添加').waitFor()
  expect(await page.getByRole('button', { name: '添加', exact: true }).count()).toBe(2)
  await page.goBack()

  await row(page, '标签').first().click()
  await row(page, '我关注的').filter({ hasText: '魏小川' }).click()
  await expect.poll(() => page.getByRole('button', { name: '相互关注' }).count()).toBe(5)
  await row(page, '唐子昂').getByRole('button').click()
  await agree(page)
  await row(page, '唐子昂').getByRole('button', { name: '加关注' }).waitFor()
  // The overlay of the answered question fades out and would catch the drag that follows.
  await page.locator('.van-overlay').waitFor({ state: 'hidden' })
  await drag(page, { x: 330, y: 500 }, { x: 60, y: 500 })
  await page.locator('.vy-tab-header .active', { hasText: '关注我的' }).waitFor()
  // Ending the follow does not undo 已添加: the two are kept apart.
  await row(page, '唐子昂').getByText('已添加').waitFor()
})

it('fills the screen with followers by itself', async () => {
  // Opens the data of the running gateway a second time, to write to it directly.
  const db = openDatabase(app.gateway.dataFolder)
  const { uid } = findAccountByMobile(db, owner.mobile)!
  // `pluck` gives the bare numbers instead of row objects, and the order makes the choice the same
  // in each run.
  const people = db
    .prepare('SELECT uid FROM accounts WHERE uid != ? AND mobile IS NOT NULL ORDER BY uid LIMIT 25')
    .pluck()
    .all(uid) as number[]
  // The direction counts: the person follows the owner and so appears under 关注我的.
  for (const person of people) changeRelation(db, person, uid, { add: FOLLOW.numberValue() })
  db.close()
  const { page, signIn } = await app.openPhone()
  await signIn()
  await page.evaluate(() => (location.hash = '/pages/address-book/user/follow-list'))
  await page.getByText('关注我的').click()
  // Nothing is scrolled, so the list has to load until it shows 20 rows. The text is part of
  // sample numbers such as 13800001101.
  await expect.poll(() => row(page, '1380000').count()).toBe(20)
})

it('lets a colleague look, who does not run the company', async () => {
  const page = await openBook({ person: colleague })
  // These counts do not wait, but `openBook` has already seen the contacts drawn.
  expect(await row(page, '新的联系人').count()).toBe(0)
  expect(await page.getByRole('button', { name: '批量管理' }).count()).toBe(0)
  await swipe(page, contacts(page).first())
  // The swipe that uncovers 删除 for the owner must uncover nothing here.
  expect(await page.getByRole('button', { name: '删除' }).count()).toBe(0)
  await row(page, '标签').first().click()
  await row(page, '设计师').click()
  // The members must be on the page before the missing name field proves that the tag cannot be
  // renamed.
  await says(page, '标签成员')
  expect(await page.getByPlaceholder('设置标签名称').count()).toBe(0)
})
