/*
 * Runs a table of cases in which a gateway call from the phone page is aborted before it arrives,
 * aborted after it has been carried out, or answered some seconds late. A case first opens its
 * form while calls still go through, then `hurt` starts to intercept the browser context, then the
 * person acts. What the gateway holds in the end is read through `ask`, which calls `app.gateway`
 * with a session of its own and so does not pass the interception. One app serves the whole table,
 * so what a case stores is there for the following ones as well.
 */
import type { Page, Route } from 'playwright-core'
import { afterAll, afterEach, beforeAll, expect, it } from 'vitest'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { type App, owner, startApp } from './app'
import { photo } from './designerPage'
import { chooseFiles } from './phonePage'

const { ORLITH_REPOSITORY_UPLOAD_CAPTCHA } = UserGroupConstants.Attribute

/**
 * In milliseconds, counted from when the gateway has answered. Steps that must happen while an
 * answer is outstanding have to fit into this time.
 */
const LATE = 3000

/** Asks the gateway itself, as the person of the row in the group where he starts. */
type Ask = (method: string, params?: Record<string, unknown>) => Promise<any> // eslint-disable-line @typescript-eslint/no-explicit-any -- every method answers other records

interface Case {
  /**
   * Fills `$title` in `it.each` and so becomes the name of the test.
   */
  title: string
  /** The end of the method's name. */
  method: string
  /** Cut: the call never arrives. Lost: it does, but its answer doesn't. Late: its answer takes some seconds. */
  fate: 'cut' | 'lost' | 'late'
  /** How many calls it hits, the first ones after `opens`; without a number one. */
  times?: number
  /** The owner of the demo company unless somebody else is named. */
  who?: { mobile: string }
  /** The way to the form, while all goes well. */
  opens?(page: Page, ask: Ask): Promise<unknown>
  /** Here a colleague may ask something, too. */
  does(page: Page, ask: Ask): Promise<unknown>
  /** What stands at the gateway afterwards. Asked until it is as it should be, or for too long. */
  reads(ask: Ask): Promise<unknown>
  /**
   * Compared with `toEqual`, so the order within a list or a comma-separated string counts, too.
   */
  stands: unknown
}

/**
 * Covered pages remain in the document and are marked `inert`. Without this filter a locator could
 * also match the same row or button on a page underneath.
 */
const front = (page: Page) => page.locator('[data-page]:not([inert])')
/**
 * `hasText` looks for a part of the text, so a row is found by its label or by its present value,
 * and the first match wins.
 */
const row = (page: Page, text: string) => front(page).locator('.vy-list-item', { hasText: text }).first()
/**
 * The name must match in full, or '添加' would also hit '添加到联系人'. Of several matches the last in the
 * document is taken.
 */
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()
/**
 * A click toggles, so a department in which the colleague already is gets taken away by this.
 */
const tick = (page: Page, department: string) =>
  page.locator('.group-choice .vy-list-item', { hasText: department }).click()
/**
 * Works both as a check and as a pause: it fails if the text doesn't appear in time, and holds
 * back the next step until it does.
 */
const says = (page: Page, text: string) => page.getByText(text).first().waitFor()

/**
 * Ends once the colleague's row is there, so that an interception set up afterwards doesn't hit
 * the loading of the list.
 */
async function openColleague(page: Page, name: string) {
  await page.getByRole('button', { name: '切换身份' }).click()
  await page.locator('.manage-slider__group', { hasText: '栖木家居' }).click()
  await row(page, '组织成员预览').click()
  await row(page, name).waitFor()
}

/** As at sign-in: nobody knows yet in which group he works. */
async function startWithoutGroup(page: Page) {
  // This function runs in the browser. `Object.keys` hands out a finished list, so removing
  // entries during the loop skips none.
  await page.evaluate(() => {
    for (const key of Object.keys(localStorage))
      if (key.includes('currentGroup')) localStorage.removeItem(key)
  })
  // What the page holds in memory goes only with a reload, and the reload makes it ask for the
  // groups again.
  await page.reload()
}

/**
 * Brings up the card of a contact by scrolling the list down step by step. It doesn't scroll back
 * up, so it has to start above the name.
 */
async function openContact(page: Page, name: string) {
  await tap(page, '通讯录')
  // A locator is evaluated anew at each use, so it also finds a row that was rendered only after
  // scrolling.
  const contact = page.locator('.linkman-list .vy-indexed-list .vy-list-item', { hasText: name })
  // Of a long list only what is near the visible part stands there.
  const area = page.locator('.linkman-list .vy-scroll__area')
  // One step of the search. It moves by half the visible height, so that two views overlap and no
  // row falls between them, and reports false after scrolling, so that the next poll looks at the
  // new rows.
  const look = async () => {
    const isThere = (await contact.count()) > 0
    if (!isThere) await area.evaluate((element) => element.scrollBy(0, element.clientHeight / 2))
    return isThere
  }
  // Calls `look` again until the row is there, and fails after the time limit if no such contact
  // turns up.
  await expect.poll(look).toBe(true)
  await contact.click()
  await page.locator('.contact-card', { hasText: name }).waitFor()
}
/**
 * Waits for the customer's name at the head of the conversation, so that a case starts its
 * interception with the conversation already open.
 */
async function openConversation(page: Page, name: string) {
  await openContact(page, name)
  await tap(page, '给他留言')
  await page.locator('.message-session__customer', { hasText: name }).waitFor()
}
async function openMember(page: Page, name: string) {
  await page.getByRole('button', { name: '切换身份' }).click()
  await page.locator('.manage-slider__group', { hasText: '栖木家居' }).click()
  // The list reacts to a tap differently while managing, so the switch has to be on. It is clicked
  // only when it is off, since a click on a switch that is on would turn it off.
  const isManaging = front(page).getByRole('switch', { name: '组织管理' })
  if ((await isManaging.getAttribute('aria-checked')) !== 'true') await isManaging.click()
  await front(page).getByText(name).click()
  await page.locator('.contact-card', { hasText: name }).waitFor()
}
/**
 * Matches a part of the placeholder, so '手机号码' is enough where the full hint is longer.
 */
const field = (page: Page, name: string) => page.getByPlaceholder(name)
/**
 * The placeholder follows from the row's title: '备注' leads to '请输入备注'. The wait at the end demands
 * that the page itself shows the new text, even where the case keeps it from reading the record
 * again.
 */
async function note(page: Page, title: string, text: string) {
  await row(page, title).click()
  await field(page, `请输入${title}`).fill(text)
  await tap(page, '确定')
  await row(page, title).filter({ hasText: text }).waitFor()
}

/**
 * Returns right after the tap without waiting for a message, so two calls in a row can leave the
 * second tag behind a first one that is still being stored.
 */
async function addTag(page: Page, tag: string) {
  await page.getByLabel('添加自定义标签').fill(tag)
  await tap(page, '添加')
}
/** From a page above the tabs. */
async function changeGroup(page: Page, name: string) {
  // This button stands on the tab pages, so its being visible tells that all pages above them have
  // been left.
  const bar = page.getByRole('button', { name: '切换身份' })
  // Without this wait the tab page could still be in view while the upper one comes in, and the
  // loop below would end before a single step back.
  await bar.waitFor({ state: 'hidden' })
  // `isVisible` answers at once instead of waiting. The pause in the loop gives the page left time
  // to go; otherwise the loop could step back once too often.
  while (!(await bar.isVisible())) {
    await page.goBack()
    await page.waitForTimeout(300)
  }
  await bar.click()
  await page.getByRole('radio', { name }).click()
  await bar.filter({ hasText: name }).waitFor()
}

/**
 * Beginnings of full method names for `ask`. The `method` of a case needs just the end, because
 * `hurt` allows for whatever comes before it.
 */
const manage = 'tamsel.drovane.spread.manage.'
const contacts = 'tamsel.drovane.spread.customer.contact.'

/**
 * The part of the answer that the helpers use. The company's `id` serves as `owner_gid` for
 * contacts and as `parent_id` for a new department.
 */
interface Company {
  id: number
  childrens: { id: number; groupName: string }[]
}
/**
 * Asked afresh at every call, so that a department added or deleted during a case is taken into
 * account.
 */
const companyOf = async (ask: Ask): Promise<Company> =>
  (await ask(`${manage}authorize.get_employee_group`)).data

/**
 * An unknown name makes this throw, as `find` then gives undefined. Inside `reads` this counts as
 * a failed attempt, and the poll tries again.
 */
async function uidOf(ask: Ask, name: string): Promise<number> {
  const { datalist: staff } = await ask(`${manage}manager.get_employee_list`)
  return staff.find((colleague: { name: string }) => colleague.name === name).uid
}
/**
 * The names come in the order of the company's departments, not in that of `groupIds`, which keeps
 * the comparison with `stands` stable. An id that no longer belongs to a department drops out.
 */
async function departmentsOf(ask: Ask, name: string): Promise<string[]> {
  const { childrens } = await companyOf(ask)
  const { groupIds } = (await ask(`${manage}manager.get_by_uid`, { uid: await uidOf(ask, name) })).data
  return childrens.filter(({ id }) => groupIds.includes(id)).map(({ groupName }) => groupName)
}
/**
 * Hands over the complete set of departments, not a change to it. Names that the company doesn't
 * have are dropped silently by the filter.
 */
async function putInto(ask: Ask, name: string, departments: string[]) {
  const { childrens } = await companyOf(ask)
  const group_ids = childrens.filter(({ groupName }) => departments.includes(groupName)).map(({ id }) => id)
  await ask(`${manage}authorize.cover_group_for_staff`, { uid: await uidOf(ask, name), group_ids })
}

/** As the current group keeps him. */
async function contact(ask: Ask, name: string) {
  // Contacts belong to a group, so the same person can be noted differently in another one.
  const { id } = await companyOf(ask)
  const params = { owner_gid: id, style: 'camel' }
  const { datalist } = await ask('rzk.basic.user.user_x_group.get_contact_list', params)
  // Much of what is noted lies in `ext` as a JSON string. It is unpacked beside the other fields
  // and wins where a name occurs twice. A missing contact throws here.
  const { ext, ...found } = datalist.find(({ nickname }: { nickname: string }) => nickname === name)
  return { ...found, ...JSON.parse(ext) }
}

/**
 * Takes the tags as one string, as `reads` returns them: '意向客户,茶室' becomes two tags. The cases
 * count on this list taking the place of the former one.
 */
async function tagContact(ask: Ask, name: string, tag: string) {
  const { id: owner_gid } = await companyOf(ask)
  const { userId: customerUid } = await contact(ask, name)
  await ask(`${contacts}add_group_contact`, { owner_gid, request: { customerUid, tags: tag.split(',') } })
}

const material = 'tamsel.drovane.spread.material.'

async function openSettings(page: Page, title: string) {
  await page.locator('.material-card', { hasText: title }).first().click()
  // The header may have made room for the material by now.
  await page.getByLabel('设置', { exact: true }).dispatchEvent('click')
  // Shows that the settings have opened, which the dispatched event alone doesn't tell.
  await row(page, '隐私设置').waitFor()
}

/**
 * Looks at the first hit of the search, so the keywords must single out one material. `attribute`
 * packs several settings into one value; the request for a number and the view are both taken from
 * it, and storing one must leave the other as it is.
 */
async function openness(ask: Ask, keywords: string) {
  const { datalist } = await ask(`${material}specimen.get_for_discovery`, { query: { keywords } })
  const { scope, attribute } = datalist[0]
  const { EXTRACT_MOBILE } = MaterialConstants.Attribute
  const view = MaterialConstants.Attribute.getViewAttr(attribute)
  return { scope, asksForMobile: EXTRACT_MOBILE.isAttrIn(attribute), view: view?.name() }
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
    // The list is loaded before the interception starts, so the cut hits the call that the
    // colleague's own page makes.
    opens: (page) => openColleague(page, '孙浩然'),
    async does(page) {
      await row(page, '孙浩然').click()
      // Just one call is cut, so this second attempt gets through. Confirming without a tick must
      // then leave him in 销售部.
      await row(page, '分组').filter({ hasText: '点击重新加载' }).click()
      await page.getByText('选择分组').waitFor()
      await tap(page, '确定')
      await says(page, '分组设置成功！')
    },
    reads: (ask) => departmentsOf(ask, '孙浩然'),
    stands: ['销售部'],
  },
  {
    title: 'a colleague stays in his department when the departments load anew while he is moved',
    method: 'authorize.add_group',
    fate: 'late',
    // Stops just before the department is sent, since that call is the one to be answered late.
    async opens(page) {
      await openColleague(page, '钱佳怡')
      await tap(page, '编辑')
      await page.getByText('更多').click()
      await page.getByText('新增分组').click()
      await field(page, '请输入部门名称').fill('售后部')
    },
    async does(page) {
      await tap(page, '添加')
      await page.goBack()
      await page.getByLabel('取消编辑').click()
      await row(page, '钱佳怡').click()
      await row(page, '分组').filter({ hasText: '销售部' }).click()
      await page.getByText('选择分组').waitFor()
      // `waitForResponse` notices only answers that come from now on. The steps since '添加' must
      // therefore take less than `LATE`, or the reload of the departments would be over and this
      // would wait in vain.
      await page.waitForResponse(/get_employee_group/)
      await says(page, '新增分组成功！')
      // The list of departments has been replaced under the open choice by now, and the choice
      // made from the old list must still hold.
      await tap(page, '确定')
      await says(page, '分组设置成功！')
    },
    reads: (ask) => departmentsOf(ask, '钱佳怡'),
    stands: ['销售部'],
  },
  {
    title:
      'a colleague stays where somebody else has put him meanwhile, and a deleted department is left out',
    method: 'cover_group_for_staff',
    fate: 'lost',
    async opens(page, ask) {
      // Sets the starting point anew, so that an earlier run has no influence.
      await putInto(ask, '冯志强', ['销售部', '生产部'])
      await ask(`${manage}authorize.add_group`, {
        parent_id: (await companyOf(ask)).id,
        group_name: '展会组',
      })
      await openColleague(page, '冯志强')
      await row(page, '冯志强').click()
      await row(page, '分组').filter({ hasText: '销售部' }).click()
      // He starts in 销售部 and 生产部, so these taps add 设计部 and 展会组 and take 生产部 away.
      for (const name of ['设计部', '展会组', '生产部']) await tick(page, name)
    },
    async does(page, ask) {
      // While the choice is open, a colleague swaps 销售部 for 市场部 and deletes 展会组, which is still
      // ticked on the page.
      await putInto(ask, '冯志强', ['市场部', '生产部'])
      const { childrens } = await companyOf(ask)
      const group_id = childrens.find(({ groupName }) => groupName === '展会组')!.id
      await ask(`${manage}authorize.del_group`, { group_id })
      // Only the person's own changes may be applied to what stands there now: 市场部 and 生产部, plus
      // 设计部, minus 生产部, gives 市场部 and 设计部. This is stored although its answer is lost.
      await tap(page, '确定')
      await says(page, '请求中断')
      // Takes 设计部 away again. The page must send this as a change even though it was told that
      // adding it had failed, which leaves 市场部 alone.
      await tick(page, '设计部')
      await tap(page, '确定')
      await says(page, '分组设置成功！')
      await row(page, '分组').filter({ hasText: '市场部' }).waitFor()
    },
    reads: (ask) => departmentsOf(ask, '冯志强'),
    stands: ['市场部'],
  },
  {
    title: 'an album belongs to the company, though the groups could not be read at sign-in',
    method: 'manager.get_root_group_list',
    fate: 'cut',
    // There is no `opens` here, because the call to be cut is made at start-up. The reload
    // therefore has to come after the interception.
    async does(page) {
      await startWithoutGroup(page)
      await tap(page, '新建')
      await tap(page, '图片画册')
      // Passed as a function, so that `chooseFiles` can trigger the click itself.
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
      // Gives one entry for each album found, so `[true]` also demands that exactly one was
      // stored.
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
    // The first choice is stored but reported as interrupted. If the page believed the report, it
    // could take the second choice for no change and not send it.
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
  {
    title: 'tags in a conversation wait for those that the customer has',
    method: 'get_contact',
    fate: 'late',
    opens: (page) => openContact(page, '安晓东'),
    // The contact's own tags are still on their way when the new one is tapped. Sending just what
    // the page knows at this moment would wipe out A类客户 and 装修公司.
    async does(page) {
      await tap(page, '给他留言')
      await tap(page, '标签')
      await tap(page, 'D类客户')
      await says(page, '设置成功！')
    },
    reads: async (ask) => (await contact(ask, '安晓东')).tag,
    stands: 'A类客户,装修公司,D类客户',
  },
  {
    title: 'tags are added to those that were just stored',
    method: 'get_contact',
    fate: 'cut',
    times: 9,
    opens: (page) => openConversation(page, '白若兰'),
    // Reading the contact keeps failing, so the second tag has to build on what the first save
    // brought, not on what was loaded in the beginning.
    async does(page) {
      for (const tag of ['B类客户', 'C类客户']) {
        await tap(page, '标签')
        await tap(page, tag)
        await says(page, '设置成功！')
        await page.goBack()
      }
    },
    reads: async (ask) => (await contact(ask, '白若兰')).tag,
    stands: 'A类客户,民宿,B类客户,C类客户',
  },
  {
    title: 'tags are added to those that are still on their way',
    method: 'user_x_group.tagOperateBatch',
    fate: 'late',
    opens: (page) => openConversation(page, '胡蓉'),
    // No message is awaited between the rounds on purpose: 老客户 is given while the answer for 别墅 is
    // still held back.
    async does(page) {
      for (const tag of ['别墅', '老客户']) {
        await tap(page, '标签')
        await field(page, '添加自定义标签').fill(tag)
        await tap(page, '添加')
        await page.goBack()
      }
    },
    reads: async (ask) => (await contact(ask, '胡蓉')).tag,
    stands: 'B类客户,业主,别墅,老客户',
  },
  {
    title: 'tags beside the remarks, too',
    method: 'get_contact',
    fate: 'cut',
    times: 9,
    opens: (page) => openConversation(page, '蔡明哲'),
    // Both taps take away a tag that he has. The second must not bring back the first from an
    // outdated list, so nothing remains.
    async does(page) {
      for (const tag of ['B类客户', '设计师']) {
        await tap(page, '添加跟踪记录')
        await tap(page, tag)
        await says(page, '更新标签成功！')
        await tap(page, '关闭')
      }
    },
    // A contact without tags may lack the field, which counts as empty here.
    reads: async (ask) => (await contact(ask, '蔡明哲')).tag ?? '',
    stands: '',
  },
  {
    title:
      'tags that a colleague gives, takes away or renames at the same moment stay so, whatever is chosen here',
    method: 'get_contact',
    fate: 'late',
    async opens(page, ask) {
      await tagContact(ask, '欧阳静', '意向客户,茶室')
      await openConversation(page, '欧阳静')
      await tap(page, '标签')
    },
    async does(page, ask) {
      // The wait for the request is set up together with the tap, so that a quick request can't
      // slip by.
      await Promise.all([page.waitForRequest(/get_contact/), tap(page, 'D类客户')])
      // Gives the gateway time to answer before the colleague changes the tags. The answer held
      // back then carries the old 意向客户 and 茶室, and the steps up to the change must stay within
      // `LATE`.
      await page.waitForTimeout(500)
      await tagContact(ask, '欧阳静', 'B类客户,茶馆')
      // 供货商 is chosen and taken back, so only C类客户 remains of these taps. With D类客户 from before
      // and the colleague's two tags this makes the four expected.
      for (const tag of ['供货商', 'C类客户', '供货商']) await tap(page, tag)
      await says(page, '设置成功！')
      // The page, too, must have taken over the colleague's new tag, not just the gateway.
      await page.getByLabel('移除茶馆').waitFor()
    },
    reads: async (ask) => (await contact(ask, '欧阳静')).tag,
    stands: 'B类客户,茶馆,D类客户,C类客户',
  },
  {
    title: 'a colleague’s tags stay beside the remarks, too',
    method: 'user_x_group.tagOperateBatch',
    fate: 'cut',
    async opens(page, ask) {
      await tagContact(ask, '秦朗', 'A类客户,地产')
      await openConversation(page, '秦朗')
      await tap(page, '添加跟踪记录')
    },
    async does(page, ask) {
      // The page still shows 地产, which the colleague has replaced with 样板间.
      await tagContact(ask, '秦朗', 'A类客户,样板间')
      await tap(page, 'A类客户')
      await says(page, '请求中断')
      // The first attempt to remove the tag never arrived, so the same tap has to mean removal
      // again and not giving the tag anew.
      await tap(page, 'A类客户')
      await says(page, '更新标签成功！')
      await page.getByRole('button', { name: '样板间', pressed: true }).waitFor()
    },
    reads: async (ask) => (await contact(ask, '秦朗')).tag,
    stands: '样板间',
  },
  {
    title: 'a tag is taken away again, though giving it was reported as failed',
    method: 'user_x_group.tagOperateBatch',
    fate: 'lost',
    async opens(page, ask) {
      await tagContact(ask, '马骏', '供货商')
      await openConversation(page, '马骏')
      await tap(page, '标签')
    },
    async does(page) {
      await tap(page, 'D类客户')
      await says(page, '添加标签失败！')
      await page.locator('.van-dialog').getByRole('button', { name: '确定' }).click()
      // The gateway has the tag by now although a failure was reported, so this tap must send a
      // removal.
      await tap(page, 'D类客户')
      await says(page, '设置成功！')
    },
    reads: async (ask) => (await contact(ask, '马骏')).tag,
    stands: '供货商',
  },
  {
    title: 'chosen tags stay in view until they are stored',
    method: 'user_x_group.tagOperateBatch',
    fate: 'cut',
    opens: (page) => openConversation(page, '邓丽华'),
    async does(page) {
      await tap(page, '标签')
      await tap(page, 'A类客户')
      await says(page, '添加标签失败！')
      await page.locator('.van-dialog').getByRole('button', { name: '确定' }).click()
      // The failed tag is still chosen, and leaving through this button has to store it. Only the
      // first call was cut, so this one arrives.
      await front(page).getByRole('button', { name: '确定' }).click()
      await front(page).locator('.message-session__customer').waitFor()
    },
    reads: async (ask) => (await contact(ask, '邓丽华')).tag,
    stands: 'C类客户,业主,A类客户',
  },
  {
    title: 'a profile shows what was stored, though it could not be read again',
    method: 'get_by_uid',
    fate: 'cut',
    times: 9,
    async opens(page) {
      await tap(page, '我的')
      await front(page).getByText('13800001001').click()
      await row(page, '签名').waitFor()
    },
    // `note` waits until the row shows the new text, so the page must take it from what it has
    // sent, as reading it again fails.
    does: (page) => note(page, '签名', '木头有记性'),
    reads: async (ask) => (await ask(`${manage}manager.get_by_uid`)).data.sign,
    stands: '木头有记性',
  },
  {
    title: 'what is noted about a colleague first stays when more is noted',
    method: 'get_contact',
    fate: 'cut',
    times: 9,
    opens: (page) => openMember(page, '曹雅琪'),
    async does(page) {
      await note(page, '备注', '周三轮休')
      await note(page, '微信', 'cao_yaqi')
    },
    async reads(ask) {
      // `job` isn't touched by the case. It shows that saving one field leaves alone those that
      // were there before.
      const { remark, weixinNo, job } = await contact(ask, '曹雅琪')
      return { remark, weixinNo, job }
    },
    stands: { remark: '周三轮休', weixinNo: 'cao_yaqi', job: '效果图设计师' },
  },
  {
    title: 'what is noted about a colleague stays when his conversation knows him only from before',
    method: 'get_contact',
    fate: 'cut',
    // Opening the conversation before the remark is written leaves it with a copy of the contact
    // that lacks the remark.
    async opens(page) {
      await openMember(page, '彭大勇')
      await tap(page, '给他留言')
      await page.locator('.message-session__customer', { hasText: '彭大勇' }).waitFor()
      await page.goBack()
      await note(page, '备注', '周三轮休')
    },
    // The renewed reading is cut, so the conversation goes on with its old copy. Storing 微信 from
    // there must not overwrite the remark with its former state.
    async does(page) {
      await tap(page, '给他留言')
      await says(page, '请求中断')
      await page.getByRole('tab', { name: '留言消息' }).click()
      await tap(page, '微信')
      await field(page, '请输入微信').fill('peng_dayong')
      await tap(page, '确定')
      await says(page, '更新成功！')
    },
    async reads(ask) {
      const { remark, weixinNo } = await contact(ask, '彭大勇')
      return { remark, weixinNo }
    },
    stands: { remark: '周三轮休', weixinNo: 'peng_dayong' },
  },
  {
    title: 'a new contact gets nothing of somebody else whose number was typed before',
    method: 'get_by_type',
    fate: 'cut',
    async opens(page) {
      await tap(page, '通讯录')
      await row(page, '新的联系人').click()
      await row(page, '添加新的客户').click()
      await field(page, '手机号码').fill('13800001201')
      await says(page, '用户已经存在')
    },
    async does(page) {
      // The lookup for this second number is cut. The complaint about the missing name proves that
      // the details found for the first number have left the form.
      await field(page, '手机号码').fill('13800001205')
      await tap(page, '保存')
      await says(page, '还未设置联系人名称')
      await field(page, '联系人名称').fill('方远')
      await tap(page, '保存')
      await says(page, '添加成功！')
    },
    async reads(ask) {
      const { company, address } = await contact(ask, '方远')
      return { company, address }
    },
    stands: { company: '远方精品酒店', address: '苏州市姑苏区平江路' },
  },
  {
    title: 'a material asks for a number still when the answer to that was lost, and another view was chosen',
    method: 'specimen.edit_scope',
    fate: 'lost',
    opens: (page) => openSettings(page, '黑胡桃餐厅系列'),
    async does(page) {
      await row(page, '隐私设置').click()
      await page.getByRole('radio', { name: '有条件公开' }).click()
      // `setChecked` leaves a switch alone that is on already, unlike a click, so the case can run
      // again.
      await page.getByRole('switch', { name: '手机' }).setChecked(true)
      await tap(page, '确定')
      await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
      await page.getByRole('dialog').waitFor({ state: 'detached' })
      await page.goBack()
      // The settings must show the new openness despite the lost answer. Otherwise choosing a view
      // would send back the old attribute and drop the request for a number.
      await row(page, '有条件公开').waitFor()
      await row(page, '展示方式').click()
      await page.getByRole('radio', { name: '3d电子书' }).click()
      await tap(page, '确定')
      await says(page, '设置成功！')
    },
    reads: (ask) => openness(ask, '黑胡桃餐厅'),
    stands: { scope: 2, asksForMobile: true, view: 'VIEW_3D' },
  },
  {
    title:
      'a material asks for a number still when the person left before that was stored, and chose another view',
    method: 'specimen.get_by_id',
    fate: 'late',
    opens: async (page) => {
      await openSettings(page, '莫干山民宿软装实录')
      await row(page, '隐私设置').click()
      await page.getByRole('radio', { name: '有条件公开' }).click()
      await page.getByRole('switch', { name: '手机' }).setChecked(true)
    },
    async does(page) {
      await tap(page, '确定')
      // Leaves at once, while the answer that the save depends on is still held back, so the new
      // view is chosen before the first change is through.
      await page.goBack()
      await row(page, '展示方式').click()
      await page.getByRole('radio', { name: '3d电子书' }).click()
      await tap(page, '确定')
      await row(page, '有条件公开').waitFor()
    },
    reads: (ask) => openness(ask, '莫干山'),
    stands: { scope: 2, asksForMobile: true, view: 'VIEW_3D' },
  },
  {
    title: 'a new contact keeps what a colleague has noted, though adding him was reported as failed',
    method: 'add_group_contact',
    fate: 'lost',
    async opens(page, ask) {
      const { id: owner_gid } = await companyOf(ask)
      // Takes the person out of the contacts first, as the button for adding is needed and an
      // earlier run has added her.
      await ask(`${contacts}remove_group_contact`, { owner_gid, customer_uid: [1002] })
      await tap(page, '联系记录')
      await page.getByText('周雨桐').first().click()
      await page.locator('.message-session__customer').click()
    },
    async does(page, ask) {
      await tap(page, '添加到联系人')
      await says(page, '请求中断')
      const { id: owner_gid } = await companyOf(ask)
      const request = { customerUid: 1002, company: '云上设计', contactMobile: '13911112222' }
      // Stands for a colleague who fills in details after the first attempt has in fact arrived.
      // The repeated attempt must not replace them with empty ones.
      await ask(`${contacts}add_group_contact`, { owner_gid, request })
      await tap(page, '添加到联系人')
      await says(page, '添加成功！')
    },
    async reads(ask) {
      const { company, mobile } = await contact(ask, '周雨桐')
      return { company, mobile }
    },
    stands: { company: '云上设计', mobile: '13911112222' },
  },
  {
    title: 'tags stay in the company whose contact got them',
    method: 'add_group_contact',
    fate: 'late',
    async opens(page) {
      await openConversation(page, '江一帆')
      await tap(page, '标签')
    },
    async does(page) {
      await addTag(page, '回访')
      await addTag(page, '急单')
      // The company changes while the first tag is under way, so the second has to keep the
      // company in which it was typed. `ask` still reads the starting company, whatever the page
      // shows.
      await changeGroup(page, '栖木设计')
    },
    reads: async (ask) => (await contact(ask, '江一帆')).tag,
    stands: 'B类客户,办公,回访,急单',
  },
  {
    title: 'a message is sent for the company for which it was written',
    method: 'im.send',
    fate: 'late',
    async opens(page) {
      await tap(page, '联系记录')
      await page.getByText('安晓东').first().click()
    },
    async does(page) {
      // The answer to the first message is held back, so the second is written while that one is
      // unfinished, and the company is changed right after.
      for (const text of ['您好', '样品已寄出']) {
        await page.getByLabel('消息', { exact: true }).fill(text)
        await tap(page, '发送')
      }
      await changeGroup(page, '栖木设计')
    },
    async reads(ask) {
      const { id: user_gid } = await companyOf(ask)
      const { userId: to_uid } = await contact(ask, '安晓东')
      // Newest first and one per page, so the answer holds just the last message, which must be
      // the second one.
      const query = { eventCodes: ['chat'], currentPage: 1, pageSize: 1, orderBy: 'cdate desc' }
      const params = { user_gid, to_uid, to_gid: 0, scene: 'CUSTOMER_SERVICE', query }
      // Gives undefined as long as there is no message, so the poll goes on.
      return (await ask('rzk.basic.im.get_message_list_by_scene', params)).datalist?.[0]?.content
    },
    stands: '样品已寄出',
  },
  {
    title: 'a colleague’s tags of a material stay when a save is repeated',
    method: 'specimen.edit',
    fate: 'lost',
    // Opening the form may happen under interception here, since only saving the material is hit
    // and not the reading before it.
    async does(page, ask) {
      await openSettings(page, '2026春季新品手册')
      await row(page, '标签设置').click()
      await addTag(page, '岛台')
      await tap(page, '确定')
      await tap(page, '保存')
      await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
      const { tag } = (await ask(`${material}specimen.get_by_id`, { id: 41 })).data
      // Appends to the list that is stored, as a colleague would. The second save then has to add
      // its own tag without putting back the list the page began with.
      await ask(`${material}specimen.edit`, { id: 41, request: { tag: `${tag},展厅` } })
      await tap(page, '保存')
      await field(page, '描述文件名').waitFor({ state: 'detached' })
    },
    async reads(ask) {
      const tags = (await ask(`${material}specimen.get_by_id`, { id: 41 })).data.tag.split(',')
      // Filters the expected names instead of the stored ones, so other tags and their order make
      // no difference.
      return ['岛台', '实木', '展厅'].filter((tag) => tags.includes(tag))
    },
    stands: ['岛台', '实木', '展厅'],
  },
  {
    title: 'own tags are added to those that were there, though these could not be read at first',
    method: 'get_user_cust_tags',
    fate: 'cut',
    // The first tag is stored while all goes well, so there is something to lose when the list
    // can't be read for the second.
    async opens(page) {
      await openSettings(page, '木材的样子')
      await row(page, '标签设置').click()
      await addTag(page, '年轮')
      await tap(page, '确定')
    },
    async does(page) {
      await row(page, '标签设置').click()
      await addTag(page, '切面')
      await tap(page, '确定')
    },
    async reads(ask) {
      const params = { uid: 1001, type: 'self' }
      const tags = (await ask(`${manage}manager.get_user_cust_tags`, params)).data?.split(',')
      return ['年轮', '切面'].filter((tag) => tags?.includes(tag))
    },
    stands: ['年轮', '切面'],
  },
  {
    title: 'a new colleague is taken up, though making his account was reported as failed',
    method: 'add_employee',
    fate: 'lost',
    async opens(page) {
      await openColleague(page, '孙浩然')
      await tap(page, '编辑')
      await tap(page, '新增成员')
      // Eleven digits, the last eight from the clock in milliseconds. They repeat only after about
      // 28 hours, so a further run gets a number without an account.
      await field(page, '输入手机号查找成员').fill(`139${String(Date.now()).slice(-8)}`)
      await tap(page, '现在添加')
    },
    async does(page) {
      await page.getByLabel('姓名').fill('唐宁')
      await page.getByLabel('密码').fill('a-password')
      await tap(page, '保存')
      await says(page, '请求中断')
      // The account exists since the first attempt, so this one must cope with that and still take
      // the person into the company.
      await tap(page, '保存')
      await says(page, '成员添加成功！')
    },
    async reads(ask) {
      const { datalist } = await ask(`${manage}manager.get_employee_list`)
      return datalist.some(({ name }: { name: string }) => name === '唐宁')
    },
    stands: true,
  },
]

let app: App
beforeAll(async () => {
  app = await startApp()
})
afterAll(() => app.close())
// Closing the contexts also ends their routes, so that no case is hit by the interception of the
// one before.
afterEach(() => Promise.all(app.browser.contexts().map((context) => context.close())))

/** A frame of the page, such as the designer, calls through the same context. */
async function hurt(page: Page, { method, fate, times = 1 }: Case): Promise<void> {
  // The name must end where the method ends: `specimen.edit` doesn't hit `specimen.edit_scope`,
  // nor `get_contact` the longer `get_contact_list`. `\b` keeps it from starting within a word.
  const name = new RegExp(`method=[\\w.]*\\b${method}(&|$)`)
  let left = times
  await page.context().route('**/gateway/api*', async (route: Route) => {
    const request = route.request()
    // The method may stand in the address or in the body, and `postData` is null without a body.
    const isHit = [request.url(), request.postData()].some((fields) => name.test(fields ?? ''))
    // Once the hits are used up, calls go their normal way, which is what lets a second attempt in
    // a case succeed.
    if (!isHit || left <= 0) return route.fallback()
    // Counted before the first `await`, so that two calls at the same moment can't both take the
    // last hit.
    left--
    if (fate === 'cut') return route.abort()
    // From here on the gateway has carried out the call, and only the answer is lost or delayed.
    // That is what sets these two fates apart from a cut.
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
  // A second session of the same person, independent of what the page does with its own.
  const session = await app.gateway.signIn(who.mobile)
  const ask: Ask = (method, params) => app.gateway.call(method, { session, ...params })
  await opens?.(page, ask)
  // Must stand between `opens` and `does`: earlier, the hits would be spent on the way to the
  // form; later, the calls in question would already be through.
  await hurt(page, row)
  await does(page, ask)
  // Repeats because the page may still be storing when `does` returns. A `reads` that throws, say
  // for a contact not there yet, is tried again as well.
  await expect.poll(() => reads(ask)).toEqual(stands)
})
