/*
 * Drives form controls in a browser against one running app and checks both what they report and
 * what they draw. The app is started before the tests and shared; each test opens a page of its
 * own, most through openKit, whose section is the root for locators and for the event list that
 * eventsOf reads. Positions come from measured boxes, so gestures land on the control at any
 * screen width. Results that follow an animation are polled, while event lists are compared in the
 * order they were raised.
 */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Locator } from 'playwright-core'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import { startApp } from './app'
import { eventsOf, openKit } from './kit'
import { drag } from './touch'

let app: Awaited<ReturnType<typeof startApp>>
beforeAll(async () => {
  app = await startApp('trial')
})
// If startApp rejects, app is still undefined; the optional call keeps teardown from adding a
// second error to the real one.
afterAll(() => app?.close())

const middleOf = async (element: Locator) => {
  // boundingBox gives null for an element that isn't visible, so destructuring throws here. The
  // box is relative to the viewport, as touch and mouse positions are.
  const { x, y, width, height } = (await element.boundingBox())!
  return { x: x + width / 2, y: y + height / 2 }
}

// The bar is 200 px long at both widths and the thumb starts 150 px along it. Let go at 60 px, it
// lies nearer to the stop at 50 px than to one at 100 px, so the value becomes 1 and the thumb
// settles at 50, not under the finger.
it.each([390, 1280])('the slider takes the nearest step under the finger, %i px wide', async (width) => {
  const { page, section } = await openKit(app, 'vy-slider', { viewport: { width, height: 844 } })
  const track = section.locator('.vy-slider-bar').first()
  const thumb = section.locator('.vy-slider-btn').first()
  const { x: left, width: length } = (await track.boundingBox())!
  const start = await middleOf(thumb)
  expect(length).toBe(200)
  expect(start.x - left).toBeCloseTo(150)

  await drag(page, start, { x: left + 60, y: start.y })
  // Only the last three events count, since values passed on the way may be reported too. Their
  // order matters: change, then update, then release.
  expect((await eventsOf(section)).slice(-3)).toEqual(['change 1', 'update:value 1', 'release 1'])
  expect((await middleOf(thumb)).x - left).toBeCloseTo(50)
})

it('the stepper counts a touch once and stops at 0', async () => {
  const { section } = await openKit(app, 'vy-number')
  // The first tap reports 0, the second meets the lower bound and reports nothing, the third
  // reports 1. Counting a touch again as a click would turn that last report into more than 1.
  await section.getByRole('button', { name: '减少' }).tap()
  await section.getByRole('button', { name: '减少' }).tap()
  await section.getByRole('button', { name: '增加' }).tap()
  const events = await eventsOf(section)
  expect(events.filter((event) => event.startsWith('changeListener'))).toEqual([
    'changeListener 0',
    'changeListener 1',
  ])
})

it('a field reports text of an input method once it is composed', async () => {
  const { page, section } = await openKit(app, 'vy-input')
  await section.getByPlaceholder('请输入昵称').focus()
  // Playwright's own typing opens no composition, so the test talks to the browser's debugging
  // protocol, which Chromium offers. The selection at 7 puts the caret after the seven letters of
  // "xiaoyan".
  const browser = await page.context().newCDPSession(page)
  await browser.send('Input.imeSetComposition', { text: 'xiaoyan', selectionStart: 7, selectionEnd: 7 })
  // While the composition is open the field must raise no event at all; insertText then ends it
  // and gives exactly one change, without the Latin letters.
  expect(await eventsOf(section)).toEqual([])
  await browser.send('Input.insertText', { text: '晓燕' })
  const events = await eventsOf(section)
  expect(events.filter((event) => event.startsWith('change'))).toEqual(['change "晓燕"'])
})

describe('tabs', () => {
  it('are switched by a swipe and keep their place when the screen is turned', async () => {
    const { page, section } = await openKit(app, 'vy-tab')
    const tabs = section.locator('.vy-tab').first()
    const pane = (text: string) => tabs.getByText(text)
    // A pane is in view only when its left edge and width equal those of the frame. Halfway
    // through a slide the edge differs, so callers poll this.
    const isInView = async (text: string) => {
      const [place, frame] = await Promise.all([pane(text).boundingBox(), tabs.boundingBox()])
      return place!.x === frame!.x && place!.width === frame!.width
    }
    await expect.poll(() => isInView('纯色')).toBe(true)
    const { x, y } = await middleOf(pane('纯色'))
    await drag(page, { x, y }, { x: x + 100, y })
    await expect.poll(() => isInView('从图库选择')).toBe(true)
    expect(await tabs.locator('.active').innerText()).toBe('图片')

    // The pane's width changes with the screen. An offset kept in pixels of the old width would
    // leave the pane beside the frame, which isInView would notice.
    await page.setViewportSize({ width: 320, height: 568 })
    await expect.poll(() => isInView('从图库选择')).toBe(true)
  })

  it('stay where they are until the host lets them change', async () => {
    const { section } = await openKit(app, 'vy-tab')
    const tabs = section.locator('.vy-tab', { hasText: '草稿' })
    // The checkbox is the host's consent: without it the tap on 预览 leaves 草稿 active, and with it
    // the same tap goes through.
    await section.getByLabel('已保存').uncheck()
    await tabs.getByText('预览').first().tap()
    expect(await tabs.locator('.active').innerText()).toBe('草稿')
    await section.getByLabel('已保存').check()
    await tabs.getByText('预览').first().tap()
    expect(await tabs.locator('.active').innerText()).toBe('预览')
  })
})

it('a QR code can be read from the screen, and a text too long for one shows none', async () => {
  const wasm = createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm')
  // The reader gets its WebAssembly from disk and needn't fetch it. A Buffer can be a view into a
  // larger ArrayBuffer, so the bytes are copied first to make .buffer hold the file and nothing
  // else.
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(readFileSync(wasm)).buffer } })
  const { section } = await openKit(app, 'vy-qrcode')
  const picture = section.getByAltText('二维码')
  // Decoding a screenshot tests the pixels as drawn, including size and contrast, not just the
  // text handed to the component.
  const codes = await readBarcodes(new Blob([new Uint8Array(await picture.screenshot())]))
  expect(codes.map(({ text }) => text)).toEqual(['https://example.com/material/1001'])
  await expect.poll(() => eventsOf(section)).toEqual([expect.stringMatching(/^load "file:.*\.png"$/)])

  await section.getByRole('button', { name: '太长的内容' }).tap()
  await picture.waitFor({ state: 'detached' })
  // The picture is gone and the count of loads is still the one from the first code, so the long
  // text raised no load.
  const loads = (await eventsOf(section)).filter((event) => event.startsWith('load'))
  expect(loads).toHaveLength(1)
})

describe('the pickers', () => {
  it('keep the day within the month', async () => {
    const { section } = await openKit(app, 'vy-calendar')
    const chosen = section.locator('.van-picker-column__item--selected')
    const choose = async (text: string) => {
      // The event is dispatched straight to the item, because a row outside the visible part of
      // its wheel can't be clicked by position. Waiting for the selection keeps the next choice
      // from overtaking this one.
      await section.getByText(text, { exact: true }).dispatchEvent('click')
      await expect.poll(() => chosen.allInnerTexts()).toContain(text)
    }
    // 31 has to be chosen while January is set. February 2024 then cuts it to 29, and 2023, no
    // leap year, cuts it to 28.
    for (const text of ['2024年', '1月', '31日', '2月']) await choose(text)
    expect(await chosen.allInnerTexts()).toEqual(['2024年', '2月', '29日'])
    await choose('2023年')
    await expect.poll(() => chosen.allInnerTexts()).toEqual(['2023年', '2月', '28日'])
    expect((await eventsOf(section)).at(-1)).toContain('2023-02-28')
  })

  it('offer the districts of the chosen city, also where a wheel still turns', async () => {
    const { page, section } = await openKit(app, 'vy-region')
    const sheet = page.getByRole('dialog', { name: '选择地区' })
    await sheet.getByText('浙江省', { exact: true }).dispatchEvent('click')
    await sheet.getByText('余杭区', { exact: true }).dispatchEvent('click')
    await sheet.getByText('杭州市· 余杭区').waitFor()
    const { x, y } = await middleOf(sheet.locator('.van-picker__frame'))
    // The drag starts 100 px right of the middle, on the districts, and the button is tapped
    // without waiting for the wheel to rest.
    await drag(page, { x: x + 100, y }, { x: x + 100, y: y - 50 })
    await sheet.getByRole('button', { name: '确定' }).tap()
    await sheet.waitFor({ state: 'hidden' })
    // The lookahead accepts any district of 杭州市 except the one chosen before, so the turn must
    // have counted.
    await section.getByText(/^浙江省 杭州市 (?!余杭)/).waitFor()
  })

  it.each([390, 1280])('turn under a mouse and by the keyboard, %i px wide', async (width) => {
    const { page, signIn } = await app.openPhone('', {
      viewport: { width, height: 844 },
      hasTouch: false,
      isMobile: false,
    })
    await signIn()
    // The clock is set before the page opens, so the picker starts at 20 May, 08:00. Time runs on
    // from there, which animations need.
    await page.clock.install({ time: '2026-05-20T08:00:00' })
    await page.evaluate(() => (location.hash = '#/pages/material/quick-edit'))
    await page.getByText('活动时间').click()
    const sheet = page.getByRole('dialog', { name: '活动时间' })
    const column = (unit: string) => sheet.locator('.van-picker-column', { hasText: unit })
    const chosen = (unit: string) => column(unit).locator('.van-picker-column__item--selected')

    await chosen('月').hover()
    const { x, y } = await middleOf(chosen('月'))
    await page.mouse.down()
    // Three rows of 44 px upwards lead from May to August.
    await page.mouse.move(x, y - 3 * 44, { steps: 5 })
    // A hand that rests before it lets go doesn't fling.
    await page.waitForTimeout(350)
    await page.mouse.up()
    await expect.poll(() => chosen('月').innerText()).toBe('08月')

    await sheet.getByRole('tab', { name: '时间' }).click()
    await chosen('时').hover()
    // Eleven turns of the wheel, one row each, lead from 8 to 19.
    for (let hour = 8; hour < 19; hour++) await page.mouse.wheel(0, 100)
    await expect.poll(() => chosen('时').innerText()).toBe('19时')

    await chosen('时').focus()
    await page.keyboard.press('Tab')
    // Tab has moved the focus on to the minutes, which ten presses bring from 00 to 50.
    for (let step = 0; step < 10; step++) await page.keyboard.press('PageDown')
    await sheet.getByRole('button', { name: '确定' }).click()
    // The text stops after the colon because the seconds depend on the running clock.
    await page.getByText('2026-08-20 19:50:').waitFor()
  })
})
