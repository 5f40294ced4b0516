/*
 * Tests long lists by scrolling them for real and comparing the rows in the document with the
 * requests and reports in the event list. The scroll list is checked for paging and refreshing,
 * the indexed lists for checking rows, drawing few of them and offering actions. openKit fills a
 * list with 45 rows unless told otherwise, and the expected pages rest on that number. All tests
 * share one app but open their own page.
 */
import type { Locator } from 'playwright-core'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { startApp } from './app'
import { eventsOf, openKit } from './kit'
import { drag } from './touch'

let app: Awaited<ReturnType<typeof startApp>>
beforeAll(async () => {
  app = await startApp('trial')
})
afterAll(() => app?.close())

describe('a scroll list', () => {
  it('asks for each page once, and starts afresh when it is pulled down', async () => {
    const { page, section } = await openKit(app, 'vy-scroll')
    const area = section.locator('.kit-list .vy-scroll__area')
    const rows = area.locator('.vy-list-item')
    // Distances count from the top of the area, so a larger first number means a swipe upwards.
    const swipe = async (from: number, to: number) => {
      const { x, y } = (await area.boundingBox())!
      await drag(page, { x: x + 100, y: y + from }, { x: x + 100, y: y + to })
      // The list runs on, and what it asks for takes its time.
      await page.waitForTimeout(800)
    }
    const swipeToEnd = async () => {
      // Stops 200 px short of the end, so that the 400 px swipe reaches it by touch.
      await area.evaluate((list) => list.scrollTo(0, list.scrollHeight - list.clientHeight - 200))
      await swipe(440, 40)
    }
    await expect.poll(() => rows.count()).toBe(20)

    await swipeToEnd()
    await swipeToEnd()
    await swipeToEnd()
    // The first page came on opening. Two swipes bring pages 2 and 3, with 20 and 5 rows; the
    // third finds all 45 loaded and asks for nothing.
    expect(await eventsOf(section)).toEqual(['load 1 20', 'load 2 20', 'load 3 20'])
    const mobiles = await area.locator('.vy-list-item__subtitle').allInnerTexts()
    expect(new Set(mobiles).size).toBe(45)

    await area.evaluate((list) => list.scrollTo(0, 0))
    // Pulling down 140 px from the top drops the loaded rows for a new page 1, and the next swipe
    // goes on with page 2, not 4.
    await swipe(20, 160)
    expect(await rows.count()).toBe(20)
    await swipeToEnd()
    expect((await eventsOf(section)).slice(3)).toEqual(['load 1 20', 'load 2 20'])
  })

  it('asks for the next page when it is scrolled by keyboard', async () => {
    const { page, section } = await openKit(app, 'vy-scroll')
    const area = section.locator('.kit-list .vy-scroll__area')
    const rows = area.locator('.vy-list-item')
    await expect.poll(() => rows.count()).toBe(20)
    // The End key goes to the focused element, and a plain element takes focus only with a
    // tabIndex.
    await area.evaluate((list) => (list.tabIndex = 0))
    await area.focus()
    await page.keyboard.press('End')
    await expect.poll(() => rows.count()).toBe(40)
  })
})

describe('an indexed list', () => {
  const line = (section: Locator, name: string) =>
    section.locator('.vy-indexed-list__line').filter({ hasText: name })

  it('reports the checked items in the order of its groups', async () => {
    const { section } = await openKit(app, 'vy-indexed-list-inner')
    await line(section, '白晓强').tap()
    // 艾晓燕 is checked second but reported first, as her group comes first. The third tap, on a row
    // already in the group, adds no report.
    await line(section, '艾晓燕').tap()
    await line(section, '已在分组中').tap()
    const reports = (await eventsOf(section)).filter((event) => event.startsWith('checked-list-change'))
    // Cuts the names out of the event's text: from 艾 or 白 up to the next quote.
    const checked = reports.map((event) => event.match(/[艾白][^"]+/g))
    expect(checked).toEqual([['白晓强'], ['艾晓燕', '白晓强']])
  })

  it('draws few of many rows, and keeps a check mark far away', async () => {
    const { page, section } = await openKit(app, 'vy-indexed-list-inner', { rows: 5000 })
    const area = section.locator('.vy-scroll__area')
    await line(section, '艾晓燕').tap()
    await area.evaluate((element) => element.scrollTo(0, element.scrollHeight))
    await expect.poll(() => section.locator('.vy-indexed-list__line').last().innerText()).toContain('周')
    // Fewer than 60 of 5000 rows exist at once, so the checked row has to be drawn anew on the way
    // back, and its mark must come from kept state.
    expect(await section.locator('.vy-indexed-list__line').count()).toBeLessThan(60)
    await area.evaluate((element) => element.scrollTo(0, 0))
    const mark = line(section, '艾晓燕').getByRole('checkbox')
    await expect.poll(() => mark.first().getAttribute('aria-checked')).toBe('true')
    await page.close()
  })

  it('offers two of five actions, and the others behind "更多"', async () => {
    const { page, section } = await openKit(app, 'vy-indexed-list-manage')
    const footer = section.locator('.vy-indexed-list-manage').first()
    await expect
      .poll(() => footer.getByRole('button').allInnerTexts())
      .toEqual(['移动分组', '添加成员', '更多'])
    await footer.getByRole('button', { name: '更多' }).tap()
    // The sheet is sought in the whole page, but the action chosen there must still arrive among
    // the events of the section.
    await page.locator('.vy-action-sheet').getByText('修改名称').tap()
    await expect.poll(() => eventsOf(section)).toContainEqual(expect.stringContaining('修改名称'))
  })
})
