/*
 * Builds a library of 100,000 pictures for a company and one of 100 for a customer, then measures
 * how a month and a day open, how script memory grows on the way back through the years, and how
 * many frames come late in fast scrolling. All records share 200 uploaded files and are written
 * straight to the database before a phone is opened. Each measuring function signs in on a page of
 * its own, and all of them start from the same month.
 */
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { openDatabase } from '../../gateway/store/database'
import { rootGroupsOf } from '../../gateway/store/groups'
import { addMedia, picture } from '../../gateway/store/mediaRecords'
import { type App, customer, owner } from '../../tests/app'
import { bundle } from './bundle'
import type { Measurement } from './measurement'
import { median } from './median'

const ROUNDS = 5
const FILES = 200
/** The gateway takes only so many forms at once from one caller. */
const BATCH = 20
const DAY = 86_400_000
const YEARS = 10
const COMPANY = 1
/** Scrolled past before the script's memory is looked at. */
const [FEW, MANY] = [1000, 20_000]
/** A finger that leafs fast through the days of a slow phone. In pixels, a second. */
const [WAY, SPEED, SLOWER] = [24_000, 6000, 4]
/** In ms: a frame that took longer has missed a refresh of the screen. */
const LATE = 20

/**
 * Last year, so that the whole month of May lies in the past on whatever day the bench runs.
 */
const year = new Date().getFullYear() - 1
/** The 12th of May: the day and month that are opened. */
const month = new Date(year, 4).getTime()
/**
 * May begins with the 1st, so eleven days on is the 12th.
 */
const fullDay = month + 11 * DAY

/**
 * What fill needs. The library is the company's own id, or for a single person the account's id
 * with a minus sign.
 */
interface Library {
  library: number
  /** How many were taken on that day, in the rest of that month, and in all the years. */
  sizes: [day: number, month: number, years: number]
}

/** A library of 100,000 pictures against one of 100 that also fills the screen. */
export async function measureLibrary(app: App): Promise<Measurement[]> {
  const { gateway } = app
  const session = await gateway.signIn(owner.mobile)
  const keys: string[] = []
  while (keys.length < FILES) {
    // The index goes on from the keys already there: 0 to 19, then 20 to 39, up to 199.
    const batch = Array.from({ length: BATCH }, (_, index) => upload(app, session, keys.length + index))
    keys.push(...(await Promise.all(batch)))
  }
  const db = openDatabase(gateway.dataFolder)
  const uidOf = (mobile: string) =>
    db.prepare('SELECT uid FROM accounts WHERE mobile = ?').pluck().get(mobile) as number
  const [ownerId, customerId] = [uidOf(owner.mobile), uidOf(customer.mobile)]
  const company = rootGroupsOf(db, ownerId).find(({ type }) => type === COMPANY)!
  const fill = ({ library, sizes: [ofDay, ofMonth, ofYears] }: Library) => {
    let number = 0
    const add = (nativeDate: number) => {
      // The keys go round in a ring: record 1 takes key 1, record 200 key 0, record 201 key 1
      // again. The etag still differs for each record, as it joins the library and the number.
      const key = keys[++number % FILES]
      const file = {
        type: picture,
        etag: `${library}-${number}`,
        digest: null,
        key,
        cover: null,
        duration: null,
      }
      addMedia(db, { ...file, library, creator: ownerId, nativeDate, isMeant: true })
    }
    // Puts the dates evenly over the length, each in the middle of its slice: two over the 12
    // hours from 6:00 fall on 9:00 and 15:00. So none lands on the end of a span, where the next
    // one may begin.
    const spread = (count: number, from: number, length: number) => {
      for (let index = 0; index < count; index++) add(Math.floor(from + ((index + 0.5) * length) / count))
    }
    // From 6:00 to 18:00, well clear of midnight on both sides.
    spread(ofDay, fullDay + DAY / 4, DAY / 2)
    // Stops where the full day begins, which so keeps just its own records.
    spread(ofMonth, month, 11 * DAY)
    // Ends where the month begins. The month therefore holds the first two sizes and no more:
    // 2,000 + 8,000 = 10,000 in the large library.
    spread(ofYears, month - YEARS * 365 * DAY, YEARS * 365 * DAY)
  }
  // One transaction for both libraries: SQLite commits once, not for each of the 100,100 records.
  db.transaction(() => {
    fill({ library: company.id, sizes: [2000, 8000, 90_000] })
    fill({ library: -customerId, sizes: [40, 20, 40] })
  })()
  // The date of the picture with this many newer ones between it and the start of the month.
  // memoryGrowth scrolls back until the title has reached it.
  const dateAt = (offset: number) =>
    db
      .prepare(
        `SELECT nativeDate FROM mediaRecords WHERE library = ? AND nativeDate < ? ORDER BY nativeDate DESC
         LIMIT 1 OFFSET ?`,
      )
      .pluck()
      .get(company.id, month, offset) as number
  const [few, many] = [FEW, MANY].map(dateAt)
  db.close()

  // The owner goes in first; the destructuring of large and small below relies on that order.
  const times: Record<string, number[][]> = { [owner.mobile]: [], [customer.mobile]: [] }
  for (let round = 0; round < ROUNDS; round++) {
    for (const person of [owner, customer]) times[person.mobile].push(await timesToOpen(app, person))
  }
  // Each round holds two times, the month's and the day's. Step 0 takes the median of the first
  // over all rounds, step 1 that of the second.
  const [large, small] = Object.values(times).map((rounds) =>
    [0, 1].map((step) => median(rounds.map((round) => round[step]))),
  )
  // Medians of 1,200 ms and 800 ms give "1.50 × (1.20 s)": the ratio, then the large library's own
  // time.
  const compare = (step: number) =>
    `${(large[step] / small[step]).toFixed(2)} × (${(large[step] / 1000).toFixed(2)} s)`
  const [days, bare] = await lateFrames(app)
  return [
    { name: 'Month of 10,000 pictures among 100,000, opened, against 100 in all', value: compare(0) },
    { name: 'Day of 2,000 pictures, opened, against the same', value: compare(1) },
    {
      name: 'Script memory after scrolling past 20,000 pictures, against 1,000',
      value: `${(await memoryGrowth(app, few, many)).toFixed(2)} ×`,
    },
    {
      name: 'Late frames while the days are scrolled fast, and a bare grid of their pictures',
      value: [days, bare].map((share) => `${(share * 100).toFixed(1)} %`).join(', '),
    },
  ]
}

/**
 * Sends a JPEG of noise as a form and returns the key from the gateway's answer. The mean
 * brightness runs from 60 to 199 and starts again at index 140.
 */
async function upload({ address }: App, session: string, index: number): Promise<string> {
  const noise = { type: 'gaussian', mean: 60 + (index % 140), sigma: 30 } as const
  const create = { width: 800, height: 600, channels: 3, background: '#000', noise } as const
  const form = new FormData()
  form.append('isSaveToResource', '1')
  form.append('file', new Blob([new Uint8Array(await sharp({ create }).jpeg().toBuffer())]), 'a.jpg')
  const answer = await fetch(`${address}/drovane/file/upload/cover?session=${session}`, {
    method: 'POST',
    body: form,
  })
  return ((await answer.json()) as { data: string }).data
}

async function openTimeline(page: Page, timeType: string, day: number) {
  // toISOString tells the day in UTC, so the local offset is taken off first. At UTC+8 it is -480
  // minutes: midnight on 1 May, which is 16:00 on 30 April in UTC, moves on by 8 hours and gives
  // the 1st.
  const time = new Date(day - new Date(day).getTimezoneOffset() * 60_000).toISOString().slice(0, 10)
  await page.evaluate(
    (hash) => (location.hash = hash),
    `/pages/resource/timeline?timeType="${timeType}"&time="${time}"`,
  )
}

/** From the tap on the month, and on the day, until every picture on the screen stands. */
async function timesToOpen({ openPhone }: App, person: { mobile: string }): Promise<number[]> {
  const { page, signIn } = await openPhone()
  await signIn(person)
  await openTimeline(page, 'YEAR', month)
  await page.evaluate(await bundle('libraryInBrowser'))
  const times: number[] = []
  // The first tap opens May from the view of the year, the second the 12th from the month that has
  // just opened, so the order matters.
  for (const number of ['5', '12']) {
    // Anchored at both ends, so that 5 doesn't match 15 or 25 as well.
    const cover = page.locator('.resource-item:visible', { hasText: new RegExp(`^${number}$`) }).first()
    await cover.waitFor()
    await page.waitForTimeout(1000)
    // allStand waits for a view with another title than this. Without it, the pictures of the view
    // being left could end the timing at once.
    const former = await page.locator('.time-scroll__title:visible').textContent()
    const start = performance.now()
    await cover.tap()
    // JSON.stringify puts the title in quotes, as a string literal within the script.
    await page.evaluate(`bench.allStand(${JSON.stringify(former)})`)
    times.push(performance.now() - start)
  }
  await page.context().close()
  return times
}

/** Their shares of all frames: in the view of the days, and in a grid that does nothing else. */
async function lateFrames({ openPhone }: App): Promise<number[]> {
  const { page, signIn } = await openPhone()
  await signIn()
  // One millisecond before May is the last day of April, so the way back leads through the older
  // years and not through the full month.
  await openTimeline(page, 'DAY', month - 1)
  await page.locator('.day-banner').first().waitFor()
  await page.evaluate(await bundle('libraryInBrowser'))
  const client = await page.context().newCDPSession(page)
  // 24,000 pixels at 6,000 a second take about 4 seconds. Without a fling at the end, the way is
  // the same each time.
  const scroll = () =>
    client.send('Input.synthesizeScrollGesture', {
      ...{ x: 200, y: 500, yDistance: -WAY, speed: SPEED },
      ...{ gestureSourceType: 'touch', preventFling: true },
    })
  // Notes the frames of one scroll and returns the share over 20 ms: 6 of 240 make 0.025. The
  // processor is slowed just for this stretch and set back after it, so the steps between run at
  // full speed.
  const shareOfLate = async () => {
    await client.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
    await page.evaluate('bench.noteFrames()')
    await scroll()
    const times = await page.evaluate<number[]>('bench.frameTimes()')
    await client.send('Emulation.setCPUThrottlingRate', { rate: 1 })
    return times.filter((time) => time > LATE).length / times.length
  }
  // All pictures have come once by then: the network is no part of it.
  await scroll()
  const days = await shareOfLate()
  // The grid takes the place of the whole app, so the days have to be measured before it.
  await page.evaluate(`bench.showBareGrid(${FILES * 10})`)
  const bare = await shareOfLate()
  await page.context().close()
  return [days, bare]
}

/**
 * Both sizes come from one page that scrolls on from the nearer date to the farther, so the second
 * includes whatever the first stretch left in memory.
 */
async function memoryGrowth({ openPhone }: App, few: number, many: number): Promise<number> {
  const { page, signIn } = await openPhone()
  await signIn()
  await openTimeline(page, 'DAY', month - 1)
  await page.locator('.day-banner').first().waitFor()
  const client = await page.context().newCDPSession(page)
  await client.send('HeapProfiler.enable')
  const sizes: number[] = []
  // The wheel acts on what lies under the mouse, which therefore has to be over the list first.
  await page.mouse.move(200, 400)
  for (const target of [few, many]) {
    for (let date = Infinity; date > target;) {
      // The list loads once for each movement, which ends with a rest.
      await page.mouse.wheel(0, 8000)
      await page.waitForTimeout(200)
      const title = (await page.locator('.time-scroll__title:visible').textContent())!
      // A title without numbers leaves the date as it was, and the wheel turns once more.
      const [year, month, day] = title.match(/\d+/g)?.map(Number) ?? []
      if (year) date = new Date(year, month - 1, day).getTime()
    }
    await page.waitForTimeout(1000)
    // Collected first, so that the size counts what is still held and not what merely waits to be
    // freed.
    await client.send('HeapProfiler.collectGarbage')
    const { usedSize } = await client.send('Runtime.getHeapUsage')
    sizes.push(usedSize)
  }
  await page.context().close()
  return sizes[1] / sizes[0]
}
