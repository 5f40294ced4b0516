/*
 * Drives groups, company staff and contacts, with a new phone for each test and a second one where
 * another person has to see the result. The gateway is shared, so the order of the tests counts:
 * 栖木家居 gets a shorter name early on, people change departments or leave, and later tests expect
 * that state. The helpers look for rows and buttons on the front page only, because the pages
 * beneath it stay in the document. Failures are made for one call at a time, so that the next
 * attempt can succeed.
 */
import type { Locator, Page } from 'playwright-core'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { type App, owner, startApp } from './app'
import { drag } from './touch'

let app: App
beforeAll(async () => {
  app = await startApp()
})
afterAll(() => app.close())

const colleague = { mobile: '13800001101' }
const organiser = { mobile: '13800001003' }

async function openHome(person: { mobile: string } = owner): Promise<Page> {
  const { page, signIn } = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  await signIn(person)
  return page
}

/**
 * Pages that are covered are `inert` but still there; without this filter their buttons of the
 * same name would be found as well.
 */
const front = (page: Page) => page.locator('[data-page]:not([inert])')
/**
 * The text may be a part of the row's, and the first of several matches is taken, so a text has to
 * be distinctive enough.
 */
const row = (page: Page, text: string) => front(page).locator('.vy-list-item', { hasText: text }).first()
const press = (page: Page, name: string) => front(page).getByRole('button', { name, exact: true }).click()
const toast = (page: Page, text: string) => page.locator('.van-toast', { hasText: text }).waitFor()
/**
 * The name is matched in part, so the button is found whichever group's name it also carries.
 */
const groupBar = (page: Page) => page.getByRole('button', { name: '切换身份' })
const inDrawer = (page: Page, name: string) => page.locator('.manage-slider__group', { hasText: name })

async function agree(page: Page, question: string): Promise<void> {
  await page.getByRole('dialog').filter({ hasText: question }).getByRole('button', { name: '确定' }).click()
}

async function manage(page: Page, group: string): Promise<void> {
  await groupBar(page).click()
  await inDrawer(page, group).click()
  // The switch shows that the management page is in front; `row` and `press` would otherwise still
  // search the page before it.
  await front(page).getByRole('switch', { name: '组织管理' }).waitFor()
}

async function openOrganisation(page: Page, group = '栖木家居'): Promise<void> {
  await manage(page, group)
  await row(page, '组织成员预览').click()
  await front(page).getByText('组织成员', { exact: true }).waitFor()
}

async function remove(page: Page, person: Locator): Promise<void> {
  // `boundingBox` does not scroll, so the person's row has to be in view before this is called.
  const { x, y, width, height } = (await person.boundingBox())!
  // The finger moves left, from 40 pixels inside the right edge to 100 pixels from the left one,
  // which uncovers the delete button beside the row.
  await drag(page, { x: x + width - 40, y: y + height / 2 }, { x: x + 100, y: y + height / 2 })
  await person.locator('..').locator('..').getByRole('button', { name: '删除' }).click()
}

/** Fails the next call of this method. */
const fail = (page: Page, method: string) =>
  page.route(`**/*${method}*`, (route) => route.abort(), { times: 1 })

describe('a group', () => {
  it('is founded once it has a name, which outlives a failure', async () => {
    const page = await openHome()
    await groupBar(page).click()
    await page.getByText('新建群组').click()
    await press(page, '完成')
    await toast(page, '群组名称不能为空')
    await row(page, '名称').click()
    // Seven characters, one more than the six that are allowed.
    await front(page).getByPlaceholder('请输入组织名称').fill('样品小组七个字')
    await press(page, '确定')
    await toast(page, '组织名称不能大于6个字')
    await front(page).getByPlaceholder('请输入组织名称').fill('样品组')
    await press(page, '确定')
    await fail(page, 'create_root_group')
    await press(page, '完成')
    await toast(page, '添加群组失败')
    // The failed request must not cost the user the name: it is still in the form, and the second
    // attempt needs no typing.
    await row(page, '样品组').waitFor()
    await press(page, '完成')
    await inDrawer(page, '样品组').waitFor()
  })

  it('keeps its privacy when it gets another name, and stores one choice after the other', async () => {
    const page = await openHome()
    await manage(page, '栖木家居')
    await front(page).getByRole('switch', { name: '组织管理' }).click()
    await front(page).getByText('查看管理组织成员').waitFor()
    expect(await front(page).locator('.van-grid-item').count()).toBe(15)

    await row(page, '隐私设置').click()
    const choice = (name: string) => front(page).getByRole('radio', { name })
    const forMembers = front(page).getByRole('switch', { name: '仅限组成员' })
    await forMembers.click()
    await choice('仅成员可见').click()
    await choice('限时上传码上传').click()
    await front(page).getByText('上传码：').waitFor()
    // This choice is not stored, so the radio has to return to the last one that was, 仅成员可见.
    await fail(page, 'user.group.edit')
    await choice('所有人可见').click()
    await expect.poll(() => choice('仅成员可见').getAttribute('aria-checked')).toBe('true')

    await page.goBack()
    await row(page, '组织简称').click()
    await front(page).getByPlaceholder('请输入组织名称').fill('栖木')
    await press(page, '确定')
    await toast(page, '更新群组信息成功！')
    await row(page, '隐私设置').click()
    // Renaming sends the group to the gateway again and must not reset its privacy. 2小时 was never
    // clicked; it came along with the upload code.
    for (const name of ['仅成员可见', '限时上传码上传', '2小时']) {
      // The name stands in the compared pair so that a failure tells which radio was wrong.
      expect([name, await choice(name).getAttribute('aria-checked')]).toEqual([name, 'true'])
    }
    expect(await forMembers.getAttribute('aria-checked')).toBe('true')
    await page.goBack()
    await page.goBack()
    // 栖木 is also a part of 栖木设计, so several groups can match.
    await inDrawer(page, '栖木').first().waitFor()
    await page.goBack()
    expect(await groupBar(page).innerText()).toBe('栖木')
  })

  it('becomes the current one before its people are shown, and is left for the company of one’s own', async () => {
    const page = await openHome()
    // 海川木业 is not the current group at the start; its people can be listed only once it has become
    // so.
    await openOrganisation(page, '海川木业')
    await row(page, '沈海川').waitFor()
    expect(await front(page).getByText('组织部门').count()).toBe(1)
    await page.goBack()
    await press(page, '退出组织')
    await agree(page, '是否确认退出群组？')
    await groupBar(page).getByText('栖木').waitFor()
    await groupBar(page).click()
    // A group that remains is awaited first, so that the count of 0 below is not that of an empty
    // drawer.
    await inDrawer(page, '栖木设计').waitFor()
    expect(await inDrawer(page, '海川木业').count()).toBe(0)
  })
})

describe('the staff', () => {
  it('moves between departments, and both lists follow', async () => {
    const page = await openHome()
    await openOrganisation(page, '杭州栖木家居有限公司')
    await row(page, '销售部').click()
    await press(page, '编辑')
    await press(page, '批量移动')
    // Pressed with nobody ticked, it has to ask for a choice instead of opening the departments.
    await press(page, '批量移动到分组')
    await toast(page, '请先选中项目')
    await row(page, '郑小曼').click()
    await row(page, '钱佳怡').click()
    await press(page, '批量移动到分组(2)')
    await front(page).locator('.group-list .vy-list-item', { hasText: '设计部' }).click()
    await press(page, '确定')
    await agree(page, '移动成功！')
    // Three remain in the department once two have gone. The list is polled, as it is loaded again
    // after the message.
    await expect.poll(() => front(page).locator('.company-staff-list .vy-list-item').count()).toBe(3)
    await page.goBack()
    await page.goBack()
    await row(page, '设计部').click()
    await row(page, '钱佳怡').waitFor()
    await row(page, '郑小曼').waitFor()
  })

  it('gets somebody with an account at once, and a new colleague who then signs in', async () => {
    const page = await openHome()
    await openOrganisation(page, '杭州栖木家居有限公司')
    const add = async (mobile: string) => {
      await press(page, '新增成员')
      await front(page).getByPlaceholder('输入手机号查找成员').fill(mobile)
    }
    await press(page, '编辑')
    await add(organiser.mobile)
    // The number belongs to an existing account, so its name is filled in and locked, and the
    // person can be saved without further data.
    await expect.poll(() => front(page).getByLabel('姓名').inputValue()).toBe('何志远')
    expect(await front(page).getByLabel('姓名').isDisabled()).toBe(true)
    await press(page, '保存')
    await row(page, '何志远').waitFor()

    await add('13800009002')
    await press(page, '现在添加')
    // The number that is saved differs from the one searched for; signing in below uses the saved
    // one.
    await front(page).getByLabel('手机号').fill('13800009001')
    await front(page).getByLabel('姓名').fill('新同事')
    // `openHome` passes on a mobile number and no password, so the account is made with the
    // gateway's own.
    await front(page).getByLabel('密码').fill(app.gateway.password)
    await fail(page, 'add_employee')
    await press(page, '保存')
    await toast(page, '请求中断')
    await press(page, '保存')
    await row(page, '新同事').waitFor()

    const theirs = await openHome({ mobile: '13800009001' })
    await groupBar(theirs).getByText('栖木').waitFor()
  })

  it('belongs to the departments that were chosen, until he is removed', async () => {
    const page = await openHome()
    await openOrganisation(page, '杭州栖木家居有限公司')
    await row(page, '孙浩然').click()
    await row(page, '分组').click()
    await front(page).locator('.group-list .vy-list-item', { hasText: '市场部' }).click()
    await press(page, '确定')
    await toast(page, '分组设置成功！')
    await page.reload()
    // The department he already had stays chosen, and the new one is added after it. The reload
    // shows that the gateway has stored both.
    await row(page, '销售部,市场部').waitFor()
    await press(page, '删除成员')
    await agree(page, '是否删除员工？')
    await row(page, '吴俊杰').waitFor()
    await expect.poll(() => row(page, '孙浩然').count()).toBe(0)
  })

  it('stands in the lists under a new name at once', async () => {
    const page = await openHome()
    await openOrganisation(page, '杭州栖木家居有限公司')
    await row(page, '钱佳怡').click()
    await row(page, '名称').click()
    await front(page).getByPlaceholder('请输入名称').fill('钱嘉仪')
    await press(page, '确定')
    await row(page, '分组').waitFor()
    await page.goBack()
    // The list beneath was loaded before the change and has to show the new name without a reload.
    await row(page, '钱嘉仪').waitFor()
  })

  it('is safe from a colleague without rights', async () => {
    const page = await openHome(colleague)
    await openOrganisation(page, '杭州栖木家居有限公司')
    expect(await front(page).getByRole('button', { name: '编辑' }).count()).toBe(0)
    // `remove` needs the row's place on the screen, and this row may lie below the edge.
    await row(page, '林晓燕').scrollIntoViewIfNeeded()
    await remove(page, row(page, '林晓燕'))
    await agree(page, '确认删除吗？')
    await agree(page, '是否删除成员？')
    // The swipe and both questions are open to anybody; the refusal comes after them, and the row
    // must survive it.
    await toast(page, '没有权限')
    await row(page, '林晓燕').waitFor()
  })

  it('may leave by himself, and is led out of the company’s pages', async () => {
    // The colleague loses the company here, so the test above, which needs the same person as a
    // member, has to run first.
    const page = await openHome(colleague)
    await openOrganisation(page, '杭州栖木家居有限公司')
    await remove(page, row(page, '吴俊杰'))
    await agree(page, '确认删除吗？')
    await agree(page, '是否删除成员？')
    await groupBar(page).getByText('我', { exact: true }).waitFor()
    await inDrawer(page, '我').waitFor()
    expect(await inDrawer(page, '栖木').count()).toBe(0)
    // Pages of the company that stayed open would ask for data no longer granted and raise an
    // error, so no such dialog may appear.
    expect(await page.getByRole('dialog').filter({ hasText: '错误' }).count()).toBe(0)
  })
})

describe('contacts', () => {
  it('are sorted into several groups at once; leaving the choice keeps the ticks', async () => {
    const page = await openHome()
    await page.getByRole('button', { name: '通讯录' }).click()
    await press(page, '批量管理')
    await press(page, '批量移动')
    await row(page, '安晓东').click()
    await row(page, '白若兰').click()
    await press(page, '移动到分组(2)')
    await press(page, '取消')
    // The count is still 2 after cancelling, so both people remain ticked.
    await press(page, '移动到分组(2)')
    await row(page, '设计师').click()
    await row(page, '供应商').click()
    await press(page, '完成')
    await toast(page, '批量加入分组成功！')
    await page.goBack()
    // The numbers are the sizes of the groups after the two people were added to both at once.
    await row(page, '设计师(4)').waitFor()
    await row(page, '供应商(3)').waitFor()

    await row(page, '设计师(4)').click()
    await press(page, '编辑')
    await press(page, '批量移动')
    await front(page).getByText('13800001201').click()
    // One tick, not three: the two from the earlier choice have no part in this one.
    await front(page).getByRole('button', { name: '批量移动到分组(1)' }).waitFor()
  })

  it('can be looked after by others whom the maker of their group names', async () => {
    const page = await openHome()
    await groupBar(page).click()
    await page.getByRole('radio', { name: '展友会' }).click()
    await page.getByRole('button', { name: '通讯录' }).click()
    await row(page, '参展商').click()
    await press(page, '编辑')
    await press(page, '管理员')
    await press(page, '编辑')
    await row(page, '添加管理员').click()
    const people = page.getByRole('dialog', { name: '选择管理员' })
    await people.locator('.vy-list-item', { hasText: '何志远' }).click()
    await people.getByRole('button', { name: /确定/ }).click()
    await row(page, '何志远').waitFor()

    const theirs = await openHome(organiser)
    await groupBar(theirs).click()
    await theirs.getByRole('radio', { name: '展友会' }).click()
    await theirs.getByRole('button', { name: '通讯录' }).click()
    await row(theirs, '参展商').click()
    // The click is the check itself: it waits for the button, which this person gets only as a
    // manager of the group.
    await press(theirs, '编辑')
  })
})
