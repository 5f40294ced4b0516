/*
 * Walks through the shared media space on phone pages: browsing by year, month and day, searching,
 * uploading, deleting, making films, and reading on without a network. The helpers work on the
 * module's current page, which one test swaps for another member's and then puts back. The order
 * matters, since the test that deletes a photo needs the one uploaded just before it. The last
 * suite restarts the gateway in another time zone and uploads its picture without the user
 * interface.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { type App, customer, owner, startApp } from './app'
import { chooseFiles } from './phonePage'
import { drag } from './touch'

const iphone = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) Mobile/15E148'
/** For so long a page that has just opened takes no touch. */
const shield = 400
const lastYear = new Date().getFullYear() - 1

let app: App
let page: Page

beforeAll(async () => {
  app = await startApp('app')
  page = await enter(owner, iphone)
})
afterAll(() => app.close())

async function enter(person: { mobile: string }, userAgent?: string): Promise<Page> {
  const { page, signIn } = await app.openPhone('', { viewport: { width: 375, height: 667 }, userAgent })
  await signIn(person)
  return page
}

/**
 * The default is read at each call, so it follows `page` when a test swaps it. `void` keeps the
 * assigned value from being sent back.
 */
const open = (path: string, page_ = page) => page_.evaluate((path) => void (location.hash = path), path)
/** In the page in front. */
const button = (name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' }).last()
/**
 * Counts within one container, named by its selector, because other pages in the document may show
 * pictures too.
 */
const grid = (name: string) => page.locator(`${name} .resource-item`)

async function openLibrary() {
  await open('/pages/footer/FooterTab')
  await button('我的').click()
  await page.getByText('共享空间').click()
}

/**
 * Gives each photo another red value (20, 40, 60 and so on), so that no two have the same content.
 * The thirteenth would be 260, beyond the 255 a channel can hold.
 */
let colour = 0
async function photo(name: string, taken?: string) {
  const background = { r: ++colour * 20, g: 90, b: 160 }
  const picture = sharp({ create: { width: 320, height: 240, channels: 3, background } })
  // Without a date the JPEG carries no EXIF time of capture at all. EXIF writes dates with colons,
  // as in `2024:03:08 10:00:00`.
  const dated = taken ? picture.withExif({ IFD2: { DateTimeOriginal: taken } }) : picture
  return { name, buffer: await dated.jpeg().toBuffer(), mimeType: 'image/jpeg' }
}

/**
 * Ends on the page that lists the chosen files, with nothing sent yet. The wait for the count
 * makes sure that all of them were taken in.
 */
async function pick(...files: Parameters<typeof chooseFiles>[2][]) {
  await openLibrary()
  await button('添加').click()
  await button('上传图片').click()
  await chooseFiles(page, () => button('相册').click(), ...files)
  await page.getByText(`已选择${files.length}项`).waitFor()
}

describe('the owner of a company', () => {
  it('goes from the newest days over a year and a month to a day', async () => {
    await openLibrary()
    for (const title of ['人物', '地点', '时刻', '陈建国']) await button(title).waitFor()
    await button('年').click()
    await button(`${lastYear}年`).click()
    // Names given as strings must match exactly, so this finds May and not a button whose name
    // merely contains a 5.
    await button('5').click()
    await page
      .getByRole('heading', { name: `${lastYear}年 五月` })
      .first()
      .waitFor()
    await button('12').click()
    const day = page.locator('.time-block:visible').first()
    await day.locator('.day-banner').waitFor()
    await expect.poll(() => day.locator('.resource-item').count()).toBe(11)
    await button('返回').click()
    await page.locator('.timeline').waitFor({ state: 'detached' })
    // The browser goes back by itself first.
    await page.waitForTimeout(shield)
    await page.goBack()
    await page.getByText('共享空间').waitFor()
  })

  it('finds a place and leafs through all of its pictures', async () => {
    await openLibrary()
    await button('搜索').click()
    const field = page.locator('input:focus')
    // The pause after each character leaves time for a search of the unfinished word. The history
    // must still hold the whole word alone.
    await field.pressSequentially('莫干山', { delay: 400 })
    await page.getByText('12项').waitFor()
    // The search page shows only 8 of the 12 hits; the full list opened below shows them all.
    await expect.poll(() => grid('.resource-search').count()).toBe(8)
    const history = page.locator('.resource-search__group', { hasText: '最近搜索' }).locator('.van-cell')
    await expect.poll(() => history.allTextContents()).toEqual(['莫干山'])

    // A blank search takes the old hits away. Without that, the next wait for 12 would be met by
    // what is still on the screen.
    await field.fill(' ')
    await page.getByText('12项').waitFor({ state: 'detached' })
    await field.fill('莫干山')
    await page.getByText('12项').waitFor()
    await page.getByText('查看全部').click()
    await expect.poll(() => grid('.resource-search-full').count()).toBe(12)
    // Starts at the seventh of twelve, so there are pictures to leaf to on both sides.
    await grid('.resource-search-full').nth(6).click()
    const shown = page.locator('.media-detail .swiper-slide-active :is(img, video)')
    const seen = new Set<string>()
    await expect.poll(() => page.locator('.media-detail .swiper-slide').count()).toBeGreaterThan(8)
    await page.waitForTimeout(shield)
    // Drags until the picture is the same as before the drag, which means the end is reached. The
    // first run goes to one end and the second through all pictures to the other; the set drops
    // those seen twice.
    const leaf = async (from: number, to: number) => {
      for (let last = ''; ;) {
        const picture = (await shown.getAttribute('src'))!
        seen.add(picture)
        if (picture === last) return
        last = picture
        await drag(page, { x: from, y: 300 }, { x: to, y: 300 })
        await page.waitForTimeout(500)
      }
    }
    await leaf(60, 320)
    await leaf(320, 60)
    expect(seen.size).toBe(12)
  })

  it('uploads photos and a video, and after a failure only what is missing', async () => {
    const film = await readFile(new URL('../gateway/demo/media/workshop.mp4', import.meta.url))
    const old = await photo('old.jpg', `${lastYear}:03:08 10:00:00`)
    const video = { name: 'film.mp4', buffer: film, mimeType: 'video/mp4' }
    await pick(old, await photo('a.jpg'), await photo('b.jpg'), video)
    await button('会议').click()
    await page.getByLabel('添加新标签').fill('新到货')

    let sent = 0
    // `Number` turns a match into 1 and anything else into 0, so this counts the uploads of
    // pictures.
    page.on('request', (request) => (sent += Number(request.url().includes('upload/cover'))))
    // Only the video fails. The three photos get through at the first try, and the count of 3
    // after the second try shows that none was sent again.
    await page.route('**/local/video/**', (route) => route.abort())
    await button('确认上传').click()
    await page.getByText(/^上传失败！/).waitFor()
    await page.getByText('已选择4项').waitFor()
    await page.unroute('**/local/video/**')
    await button('确认上传').click()
    await page.getByText('发布成功!').waitFor()
    expect(sent).toBe(3)
    await button('确定').click()

    await button('新到货').click()
    await expect.poll(() => grid('.tag-detail').count()).toBe(4)
    // The photo has to lie on the day in its EXIF data, not on the day of the upload.
    await open(`/pages/resource/timeline?timeType="DAY"&time="${lastYear}-03-08"`)
    await page
      .getByRole('heading', { name: `${lastYear}年3月8日` })
      .first()
      .waitFor()
  })

  it('deletes a photo from all views', async () => {
    const time = `${lastYear}-03-08`
    // The test before ended on this same route, and setting an unchanged hash doesn't navigate.
    // The extra parameter makes it differ.
    await open(`/pages/resource/timeline?timeType="DAY"&time="${time}"&again=1`)
    await page
      .getByRole('heading', { name: `${lastYear}年3月8日` })
      .first()
      .waitFor()
    const covers = page.getByRole('button', { name: '3', exact: true })
    await button('年').click()
    await covers.first().waitFor()
    await button('日').click()
    const pickFirst = async () => {
      await button('选择').click()
      await page.locator('.day-banner__picture').first().click()
      await page.getByText('已选择1项').waitFor()
    }
    // Picked twice on purpose: going back must only end the choosing and leave the page open, and
    // the second round then deletes.
    await pickFirst()
    await page.goBack()
    await page.getByText('已选择1项').waitFor({ state: 'detached' })
    await pickFirst()
    await button('删除').click()
    await button('确定').click()
    await page.getByText('选择项目').waitFor()
    await page.locator('.day-list__select:visible').click()
    await expect.poll(() => page.getByRole('heading', { name: `${lastYear}年3月8日` }).count()).toBe(0)
  })

  it.each([
    ['a tag', '样板间', '.tag-detail'],
    ['all days', '全部', '.timeline'],
  ])('makes a film of the pictures of %s, and nothing stays ticked', async (_case, name, place) => {
    await openLibrary()
    // The list of all days has no button on the library page itself, so a day is opened first and
    // the switch to all is made there.
    if (place === '.timeline') await page.locator('.resource-tab__days button').first().click()
    await button(name).click()
    await button('选择').click()
    const pictures = page.locator(`${place} .resource-item:visible`)
    for (const index of [0, 1, 2, 3]) await pictures.nth(index).click()
    await button('完成').click()
    await page.getByText('视频制作').click()
    await page.getByText('视频画册').waitFor()
    await button('保存').click()
    await page.getByText('上传成功！').waitFor()
    // The button for choosing returns once the choosing is over; only then does a count of zero
    // ticks mean anything.
    await button('选择').waitFor()
    expect(await page.locator(`${place} .icon-xuanzhong`).count()).toBe(0)
  })

  it('goes on to older months after newer ones were pulled in, and stays where he reads', async () => {
    await open(`/pages/resource/timeline?timeType="MONTH"&time="${lastYear}-05"`)
    const timeline = page.locator('.timeline').last()
    const title = timeline.getByRole('heading', { name: `${lastYear}年 五月` }).last()
    const area = timeline.locator('.vy-scroll__area:visible')
    const placeOf = async () => Math.round((await title.boundingBox())!.y)
    await title.waitFor()
    await page.waitForTimeout(shield)
    // Pulling down puts newer months above the title. The scroll offset must grow by just their
    // height, so that the title stays where it was on the screen.
    const place = await placeOf()
    await drag(page, { x: 200, y: 150 }, { x: 200, y: 450 })
    await expect.poll(() => area.evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(0)
    expect(await placeOf()).toBe(place)
    const oldest = timeline.locator('.time-block__title:visible').last()
    const former = await oldest.innerText()
    for (let step = 0; step < 4; step++) {
      await drag(page, { x: 200, y: 560 }, { x: 200, y: 60 })
      await page.waitForTimeout(300)
    }
    const yearOf = (text: string) => Number.parseInt(text)
    // `parseInt` reads the leading year and stops at the first character that isn't a digit. The
    // list runs from new to old, so the last title may only stay in the same year or move to an
    // earlier one.
    expect(yearOf(await oldest.innerText())).toBeLessThanOrEqual(yearOf(former))
    await area.evaluate((list) => list.scrollTo(0, list.scrollHeight))
    await timeline.getByText('没有更多了').waitFor()
  })

  it('keeps what he sees while there is no network, and goes on afterwards', async () => {
    await open('/pages/resource/timeline?timeType="DAY"&time="2099-01-01"')
    await page.locator('.timeline').last().locator('.day-banner').first().waitFor()
    const scroll = () => page.locator('.timeline').last().locator('.vy-scroll__area').nth(2)
    // The scroll height stands for the days loaded: unchanged means nothing was lost or added, and
    // greater means that older days have arrived.
    const days = () => scroll().evaluate((area) => area.scrollHeight)
    await page.waitForTimeout(shield)
    const height = await days()
    // Only calls to the gateway's API fail, so the app goes on running with what it has loaded.
    await page.route('**/gateway/api*', (route) => route.abort())
    const pull = () => drag(page, { x: 200, y: 560 }, { x: 200, y: 60 })
    await scroll().evaluate((area) => area.scrollTo(0, area.scrollHeight))
    await pull()
    await page
      .getByText(/网络|超时/)
      .first()
      .waitFor()
    expect(await days()).toBe(height)
    await page.unroute('**/gateway/api*')
    await pull()
    await expect.poll(days).toBeGreaterThan(height)
  })
})

it('shows a person without a group her own days, each once', async () => {
  const phone = await enter(customer)
  await open('/pages/resource/timeline?timeType="DAY"&time="2099-01-01"', phone)
  const titles = new Set<string>()
  const area = phone.locator('.timeline .vy-scroll__area').nth(2)
  await phone.locator('.day-banner').first().waitFor()
  // Collects titles on the way down from the newest day, until twelve different ones are seen or
  // forty drags are done.
  for (let step = 0; step < 40 && titles.size < 12; step++) {
    for (const title of await phone.locator('.time-block__title').allTextContents()) titles.add(title)
    await drag(phone, { x: 200, y: 560 }, { x: 200, y: 160 })
    await phone.waitForTimeout(150)
  }
  expect(titles.size).toBe(12)
  await area.waitFor()
})

it('tells a member without the right that he may not upload', async () => {
  const former = page
  // The helpers read this variable, so the member's page has to take its place. `finally` puts the
  // owner's page back even if the test fails.
  page = await enter({ mobile: '13800001101' })
  try {
    await pick(await photo('c.jpg'))
    await button('确认上传').click()
    await page.getByText('没有上传到共享空间的权限').waitFor()
  } finally {
    page = former
  }
})

// At 3:21 on 1 April in Shanghai it is 19:21 on 31 March in UTC and 12:21 on 31 March in Los
// Angeles. Were the day worked out in either of those zones, the picture would land in the wrong
// day and even the wrong month.
describe('a picture taken in Shanghai at 3:21', () => {
  const zone = process.env.TZ
  beforeAll(async () => {
    await app.gateway.restart({ timeZone: 'Asia/Shanghai' })
    const session = await app.gateway.signIn(customer.mobile)
    const { buffer, name } = await photo('night.jpg', `${lastYear}:04:01 03:21:00`)
    // Sends the file as a form straight to the gateway, since this suite is about where the
    // picture is shown and not how it is chosen.
    const form = new FormData()
    for (const field of ['isSaveToResource', 'isForLibrary']) form.append(field, '1')
    form.append('file', new Blob([new Uint8Array(buffer)]), name)
    await fetch(`${app.gateway.address}/drovane/file/upload/cover?session=${session}`, {
      method: 'POST',
      body: form,
    })
  })
  // A variable that was unset has to be deleted, because assigning `undefined` in Node would store
  // the text "undefined".
  afterAll(() => {
    if (zone) process.env.TZ = zone
    else delete process.env.TZ
  })

  it.each(['Asia/Shanghai', 'America/Los_Angeles'])(
    'has its own day on a phone in %s',
    async (timezoneId) => {
      const { page: phone, signIn } = await app.openPhone('', { timezoneId })
      await signIn(customer)
      await open(`/pages/resource/timeline?timeType="YEAR"&time="${lastYear}"`, phone)
      const cover = (name: string) => phone.getByRole('button', { name, exact: true }).last()
      await cover('4').click()
      await phone
        .getByRole('heading', { name: `${lastYear}年 四月` })
        .last()
        .waitFor()
      await cover('1').click()
      const day = phone.getByRole('heading', { name: `${lastYear}年4月1日` })
      await day.first().waitFor()
      // The list of all days must put the picture under the same heading as the way over year and
      // month did.
      await open(`/pages/resource/timeline?timeType="ALL"&time="${lastYear}-04-01"`, phone)
      await day.last().waitFor()
    },
  )
})
