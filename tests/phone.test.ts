/*
 * Calls the app's native functions by name from a developer page and compares what each one
 * reports there. Covered are choosing pictures, QR codes and documents, sharing, chat over several
 * tabs, the database and updates. Most tests open a page of their own, and some add an iframe or
 * more tabs of the same browser context, which share its storage. Pictures, a PDF and update
 * packages are made on the spot, so expected bytes and versions are known exactly.
 */
import type { Page } from 'playwright-core'
import QRCode from 'qrcode'
import sharp from 'sharp'
import { afterAll, beforeAll, describe, expect, inject, it } from 'vitest'
import { type App, customer, startApp } from './app'
import { call, chooseFiles, openPhonePage, PHONE_PAGE, reported } from './phonePage'
import { damage, makePackage } from './updatePackages'

let app: App
// These Chromium switches give the browser an artificial camera and grant access without asking;
// the test that takes a photo depends on them.
beforeAll(async () => {
  app = await startApp('trial', {
    args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
  })
})
afterAll(() => app.close())

const picture = async (name: string, background: string) => ({
  name,
  buffer: await sharp({ create: { width: 40, height: 30, channels: 3, background } })
    .png()
    .toBuffer(),
})

/** One page with a Chinese word, in a font that the document doesn't bring along. */
function chinesePdf(): Buffer {
  const text = 'BT /F 90 Tf 20 100 Td <950065876863> Tj ET'
  // The position in this list gives each object its number, and references such as `4 0 R` rely on
  // it. An object put in between would shift all that follow. The size of 7 in the trailer counts
  // these six and the entry 0.
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 300 300]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>>',
    `<</Length ${text.length}>>stream\n${text}\nendstream`,
    '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UCS2-H/DescendantFonts[6 0 R]>>',
    '<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/DW 1000/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 2>>>>',
  ]
  const body = objects.map((object, index) => `${index + 1} 0 obj${object}endobj\n`).join('')
  return Buffer.from(`%PDF-1.4\n${body}trailer<</Root 1 0 R/Size 7>>`)
}

describe('pictures', () => {
  it('come back in the order of choice, no more than allowed, and are still there after a reload and in the designer', async () => {
    const page = await openPhonePage(app)
    // The numbers are the least and the most that may be chosen. Three files are offered below, so
    // the third is refused with a message and the first two are reported.
    await call(page, 'native.openMedia', 0, 2, 'image')
    const pictures = await Promise.all([
      picture('b.png', 'red'),
      picture('a.png', 'blue'),
      picture('c.png', 'lime'),
    ])
    await chooseFiles(page, () => page.getByRole('button', { name: '相册' }).click(), ...pictures)
    await page.getByText('最多选择2个图片').waitFor()
    const [picked] = (await reported(page)) as [{ url: string }[]]
    expect(picked.map(({ url }) => url)).toEqual([expect.stringMatching(/^file:\/\//), expect.any(String)])

    await page.reload()
    await page.evaluate(() => {
      // Loads the designer inside the page in front, on the same origin, to see whether it can
      // read files that the phone page stored before the reload.
      const frame = document.createElement('iframe')
      frame.src = '/hybrid/html/index.html#/dev/phone'
      frame.style.cssText = 'position:absolute;inset:0;width:100%;height:100%;z-index:9999'
      document.querySelector('[data-page]:not([inert])')!.append(frame)
    })
    const designer = page.frameLocator('iframe')
    for (const [index, { url }] of picked.entries()) {
      await call(designer, 'file.getFileDataUrl', url)
      const [dataUrl] = await reported(designer)
      // Comparing with the bytes made above proves both the order of choice and that the content
      // was stored unchanged.
      expect(dataUrl).toBe(`data:image/png;base64,${pictures[index].buffer.toString('base64')}`)
    }

    await call(designer, 'native.openMedia', 0, 1)
    await designer.getByRole('button', { name: '取消' }).waitFor()
    // Going back closes the chooser, and the caller must then get an empty list instead of no
    // answer at all.
    await page.goBack()
    expect(await reported(designer)).toEqual([[]])
    // Called inside the frame, but the new page has to open in the app around it, so the heading
    // is looked for there.
    await call(designer, 'native.open', '/pages/Version')
    await page.getByRole('heading', { name: '版本信息' }).waitFor()
  })

  it('can come from the album and the camera together', async () => {
    const page = await openPhonePage(app)
    await call(page, 'native.openMedia', 2, 3, 'image')
    await chooseFiles(
      page,
      () => page.getByRole('button', { name: '相册' }).click(),
      await picture('a.png', 'red'),
    )
    // One picture is below the minimum of two, so the chooser stays open and the photo from the
    // camera is added to it.
    await page.getByText('最少选择2张图片').waitFor()
    await page.getByRole('button', { name: '拍照' }).click()
    await page.getByRole('button', { name: '拍摄' }).click()
    await page.getByRole('button', { name: '使用照片' }).click()
    expect(await reported(page)).toEqual([[expect.objectContaining({ type: 'image' }), expect.anything()]])
  })
})

it('reads QR codes and shows documents with what the app itself brings along', async () => {
  const page = await openPhonePage(app)
  const foreign: string[] = []
  // Has to listen before the first call. It notes each request that goes neither to the app's own
  // address nor to a data or blob URL, and the list must be empty at the end.
  page.on('request', (request) => {
    if (!request.url().startsWith(app.address) && !/^(data|blob):/.test(request.url()))
      foreign.push(request.url())
  })
  await call(page, 'native.openQrcode')
  const code = { name: 'code.png', buffer: await QRCode.toBuffer('https://example.com/?id=42') }
  await chooseFiles(page, () => page.getByRole('button', { name: '相册' }).click(), code)
  expect(await reported(page)).toEqual(['https://example.com/?id=42'])

  // Here the call itself opens the file chooser, without a button in between. The space and the
  // comma in the name must come through to the heading of the viewer.
  await chooseFiles(page, () => call(page, 'native.openGallery'), {
    name: '价格 表,1.pdf',
    buffer: chinesePdf(),
  })
  const [[path]] = (await reported(page)) as [[string]]
  await call(page, 'native.openFile', path)
  await page.getByRole('heading', { name: '价格 表,1.pdf' }).waitFor()
  const darkPixels = () =>
    page.getByLabel('第1页').evaluate((canvas: HTMLCanvasElement) => {
      // A canvas that isn't laid out yet may have no width, and `getImageData` throws for an empty
      // area.
      if (!canvas.width) return 0
      const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height)
      // Each pixel takes four values: red, green, blue and alpha. Only the red ones are counted,
      // and the alpha test leaves out untouched pixels, which are 0, 0, 0, 0 and would pass for
      // black.
      return data.filter((value, index) => index % 4 === 0 && value < 100 && data[index + 3] > 200).length
    })
  await expect.poll(darkPixels).toBeGreaterThan(1000)
  expect(foreign).toEqual([])
})

it('shows all that is shared, and goes on only when the share was sent', async () => {
  const page = await openPhonePage(app)
  const share = () => call(page, 'share.mpaShare', 'home/home?uid=7', '栖木家居', '春季新品', '/icon.svg')
  await share()
  const fields = page.getByRole('dialog', { name: '分享' }).locator('dt, dd')
  await fields.first().waitFor({ state: 'attached' })
  const texts = await fields.allTextContents()
  // Terms and values alternate, so each even index starts a pair: 0 with 1, 2 with 3. Odd ones
  // give an empty list, which `flatMap` drops.
  const shown = Object.fromEntries(
    texts.flatMap((text, index) => (index % 2 ? [] : [[text, texts[index + 1]]])),
  )
  expect(shown).toMatchObject({
    path: 'home/home?uid=7',
    title: '栖木家居',
    description: '春季新品',
    picture: '/icon.svg',
    scene: '0',
    type: 'mpa',
    userName: expect.stringMatching(/^gh_/),
  })
  await page.getByRole('button', { name: '取消' }).click()
  await share()
  await page.getByRole('button', { name: '微信好友' }).click()
  await reported(page)
  // The second share has reported by now, yet one call still shows as waiting: the cancelled one,
  // which gets no answer.
  await page.getByText('等待中...').waitFor()
})

it('brings a chat message to every tab of the other person, over one connection', async () => {
  const [one, two] = [await openPhonePage(app), await openPhonePage(app, customer)]
  const account = (page: Page) =>
    page.evaluate(
      () => (JSON.parse(localStorage.getItem('shell:session')!) as { user: { mia: string } }).user.mia,
    )
  const [sender, receiver] = [await account(one), await account(two)]
  const tabs = [two]
  // Further tabs come from the receiver's own context, so they share the stored session and need
  // no sign-in.
  while (tabs.length < 3) {
    const tab = await two.context().newPage()
    await tab.goto(`${app.address}/#${PHONE_PAGE}`)
    await tab.getByLabel('调用').waitFor()
    tabs.push(tab)
  }
  for (const tab of tabs) await call(tab, 'native.registerImListener', '$callback')
  // Sends the text and returns the message in the form in which each listener should get it.
  const ring = async (text: string) => {
    await call(one, 'native.sendImMessage', receiver, text)
    return [{ type: 1, userId: sender, msg: text }]
  }
  const first = await ring('你好')
  for (const tab of tabs) await expect.poll(() => reported(tab, '$callback')).toContainEqual(first)

  // Another tab takes the connection over, and says that something may have been missed.
  await tabs.shift()!.close()
  // The empty list is the sign that messages may have been missed. Waiting for it also makes sure
  // that the connection stands before the next message is sent.
  for (const tab of tabs) await expect.poll(() => reported(tab, '$callback')).toContainEqual([])
  const second = await ring('在吗')
  for (const tab of tabs) await expect.poll(() => reported(tab, '$callback')).toContainEqual(second)
})

describe('the database', () => {
  const INSERT = 'insert into notes(text) values (?)'
  // Waits until the first entry shows an answer, whatever it says, so that one statement is done
  // before the next is sent. Calls whose failure matters use `call` and read the report
  // themselves.
  const run = async (page: Page, name: string, ...args: unknown[]) => {
    await page.bringToFront()
    await call(page, name, ...args)
    await page.locator('.phone-page__call').first().locator('.phone-page__line').waitFor()
  }
  const texts = async (page: Page) => {
    await page.bringToFront()
    await call(page, 'database.selectSql', 'select text from notes order by id')
    const [rows] = (await reported(page)) as [{ text: string }[]]
    return rows.map(({ text }) => text)
  }

  it('keeps rows over a reload, and of a transaction all or none, whatever another tab stores meanwhile', async () => {
    const page = await openPhonePage(app)
    const other = await page.context().newPage()
    await other.goto(page.url())
    for (const tab of [page, other]) {
      await run(tab, 'database.init', 'trial')
      await run(tab, 'database.createTable', 'notes', 'id integer primary key', 'text text')
    }
    // The quote and the second statement are bound to the placeholder, so they must come back as
    // plain text with the table still there.
    await run(page, 'database.executeSql', INSERT, ["it's one'); drop table notes; --"])
    await run(other, 'database.executeSql', INSERT, ['two'])
    const both = ["it's one'); drop table notes; --", 'two']
    expect(await texts(page)).toEqual(both)

    await run(page, 'database.startTransaction')
    await run(page, 'database.executeSql', INSERT, ['taken back'])
    // Inside the transaction its own tab already sees the row, while the other tab must not see it
    // before the commit.
    expect(await texts(page)).toEqual([...both, 'taken back'])
    expect(await texts(other)).toEqual(both)
    await run(page, 'database.rollback')
    expect(await texts(page)).toEqual(both)

    await run(page, 'database.startTransaction')
    await run(page, 'database.executeSql', INSERT, ['too late'])
    // The other tab stores a row while the transaction is open. The commit then has to fail as a
    // whole: "too late" is gone and "three" stays.
    await run(other, 'database.executeSql', INSERT, ['three'])
    await call(page, 'database.commit')
    expect(await reported(page, '失败')).toEqual([null])
    expect(await texts(page)).toEqual([...both, 'three'])

    await run(page, 'database.startTransaction')
    await run(page, 'database.executeSql', INSERT, ['four'])
    await run(page, 'database.commit')
    await page.reload()
    // After a reload the database has to be opened again, but the table is not created again, so
    // the rows can only come from storage.
    await run(page, 'database.init', 'trial')
    expect(await texts(page)).toEqual([...both, 'three', 'four'])
  })

  it('says what is wrong with a statement, and keeps nothing of it', async () => {
    const page = await openPhonePage(app)
    const failureOf = async (name: string, ...args: unknown[]) => {
      await call(page, name, ...args)
      return (await reported(page, '失败'))[0]
    }
    // No database has been opened at this point, so even a harmless query has to fail.
    expect(await failureOf('database.selectSql', 'select 1')).toMatchObject({ code: 21 })
    await run(page, 'database.init', 'trial')
    await run(page, 'database.createTable', 'notes', 'text text')
    // The first statement is valid and the second isn't. The empty result at the end of the test
    // shows that the first one was undone too.
    const halfWrong = "insert into notes values ('half'); insert into nowhere values (1)"
    expect(await failureOf('database.executeSql', halfWrong)).toMatchObject({
      message: 'no such table: nowhere',
    })
    // Each of these calls refuses what isn't its job: the query won't delete, a transaction can't
    // be begun as a plain statement, and a table name can't carry further statements.
    expect(await failureOf('database.selectSql', 'delete from notes')).toMatchObject({ code: 1 })
    expect(await failureOf('database.executeSql', 'begin')).toMatchObject({ code: 1 })
    expect(await failureOf('database.createTable', 'a(b); drop table notes; --')).toMatchObject({ code: 1 })
    expect(await failureOf('database.commit')).toBeNull()
    await call(page, 'database.selectSql', 'select * from notes')
    expect(await reported(page)).toEqual([[]])
  })
})

describe('an update', () => {
  /** Resolves once the page has started anew. */
  const startedAnew = async (page: Page) => {
    // The mark lives on `window`, which a reload replaces, so its absence proves that the page has
    // really started anew.
    await page.waitForFunction(() => !('isOld' in window))
    await page.getByRole('button', { name: '云媒体' }).or(page.getByLabel('调用')).first().waitFor()
  }
  const markAsOld = (page: Page) => page.evaluate(() => Object.assign(window, { isOld: true }))

  it('is offered to a page that is older than the served build, and opens that', async () => {
    const page = await openPhonePage(app)
    await markAsOld(page)
    await page.getByRole('button', { name: '检查更新' }).click()
    await page.getByText('已经是最新版').waitFor()
    // Rewrites only the build number that the page sends, so the server answers for real as if
    // build 1 were asking.
    await page.route('**/updateInfo?*', (route) =>
      route.continue({
        url: route
          .request()
          .url()
          .replace(/code=\d+/, 'code=1'),
      }),
    )
    await page.getByRole('button', { name: '检查更新' }).click()
    await page.getByRole('button', { name: '立即更新' }).click()
    await startedAnew(page)
  })

  it('is installed from a package of the maker alone, neither older nor newer than what is served', async () => {
    const page = await openPhonePage(app)
    await markAsOld(page)
    const key = inject('updateKey')
    const { code } = (await (await fetch(`${app.address}/manifest.json`)).json()).version
    const good = await makePackage(key, { code })
    // All but the damaged one are properly made with the same key: one carries the served build
    // number, one the number before it, and one a number far above it.
    const files: Record<string, Buffer> = {
      good,
      damaged: damage(good),
      old: await makePackage(key, { code: code - 1 }),
      early: await makePackage(key, { code: 999_000_000 }),
    }
    const fetched: string[] = []
    // Each request waits for whatever promise stands here at that moment. At first it is already
    // resolved; later a pending one holds the package back.
    let arrival = Promise.resolve()
    await page.route('**/packages/*', async (route) => {
      const name = route.request().url().split('/').pop()!
      fetched.push(name)
      await arrival
      await route.fulfill({ body: files[name] })
    })
    const removed: string[] = []
    page.on('console', (line) => line.text().startsWith('删除文件') && removed.push(line.text()))
    const install = (name: string, isBackground = false) =>
      call(page, 'update.downWgt', `${app.address}/packages/${name}`, isBackground)
    for (const [name, text] of [
      ['damaged', '安装升级包失败[102]'],
      ['old', '安装升级包失败[104]'],
      ['early', '安装升级包失败[1]'],
    ]) {
      await install(name)
      await page.getByRole('dialog').getByText(text).waitFor()
      await page.getByRole('button', { name: '确定' }).click()
      // The old dialog must be gone, or the next round could read its text or press its button.
      await expect.poll(() => page.getByRole('dialog').allInnerTexts()).toEqual([])
    }
    await install('good', true)
    await reported(page)
    // A package installed in the background must not restart the page, so the mark is still there.
    expect(await page.evaluate(() => 'isOld' in window)).toBe(true)
    // What was refused has gone at once, and not only before the next download.
    expect(removed).toEqual([])

    // Empties the same array that the route handler writes to, so that only the downloads from
    // here on are counted.
    fetched.length = 0
    let arrive = () => {}
    arrival = new Promise((resolve) => (arrive = resolve))
    // The second call comes while the first download is still held. Both must share that one
    // download, and the call in the foreground makes the page start anew.
    await install('good', true)
    await install('good')
    arrive()
    await startedAnew(page)
    expect(fetched).toEqual(['good'])
  })
})
