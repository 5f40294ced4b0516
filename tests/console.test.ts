/*
 * Signs a computer in by phone, uploads PDF files there and looks for the result in the app. The
 * tests share one phone page and one computer page and build on each other: the first signs in,
 * the second uploads through that window, and the third closes it and opens the uploaded document
 * on the phone. They have to run in this order.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { makePdf } from '../gateway/samplePdf'
import { type App, startApp } from './app'

let app: App
let phone: Page
let computer: Page
beforeAll(async () => {
  app = await startApp('app')
  const { page, signIn } = await app.openPhone('', {
    viewport: { width: 375, height: 667 },
    permissions: ['clipboard-read', 'clipboard-write'],
  })
  await signIn()
  phone = page
  // In the browser that has the app open too.
  computer = await phone.context().newPage()
  await computer.setViewportSize({ width: 1280, height: 800 })
  // Browsers let a page read the clipboard while it has the focus, and opening the computer's page
  // may have taken it.
  await phone.bringToFront()
})
// `app` is still unset if starting it failed, and that error should be the one reported.
afterAll(() => app?.close())

/**
 * Both pages share cookies and storage, so a console that kept its sign-in there would change the
 * phone's state. Comparing the text before and after shows it did not.
 */
const appState = () => phone.evaluate(() => JSON.stringify([document.cookie, localStorage]))

async function enterCode(code: string) {
  await phone.getByRole('button', { name: '扫一扫登录' }).click()
  await phone.getByRole('button', { name: '输入' }).click()
  await phone.getByLabel('二维码内容').fill(code)
  await phone.getByRole('button', { name: '确定' }).click()
}

const pdf = (name: string, pages: number) => ({
  name,
  mimeType: 'application/pdf',
  buffer: makePdf(Array.from({ length: pages }, (_, page) => `${name} ${page + 1}`)),
})
const row = (name: string) => computer.getByRole('listitem').filter({ hasText: name })
const choose = (...files: ReturnType<typeof pdf>[]) =>
  computer.locator('input[type=file]').setInputFiles(files)

it('signs a computer in with the phone, once however often the person taps', async () => {
  await phone.getByRole('button', { name: '新建' }).click()
  await phone.getByText('PDF画册').click()
  await phone.getByText('已复制到剪切板中').waitFor()
  const address = await phone.evaluate(() => navigator.clipboard.readText())
  expect(address).toBe(`${app.address}/console`)

  await enterCode('0000 0000 0000')
  await phone.getByText('二维码已失效').waitFor()
  await phone.getByRole('button', { name: '确定' }).click()
  expect(await phone.getByText('扫码成功！').count()).toBe(0)

  const before = await appState()
  await computer.goto(address)
  await enterCode((await computer.getByLabel('登录码').textContent())!)
  await phone.getByText('扫码成功！').waitFor()
  // The second click falls while the first is being handled or after it. It must not show a
  // failure for a code that was just used.
  await phone.getByRole('button', { name: '登录', exact: true }).dblclick()
  await phone.getByText('登录成功！').waitFor()
  await computer.getByText('文件将上传到').waitFor()
  expect(await phone.getByText('登录失败！').count()).toBe(0)
  expect(await appState()).toBe(before)
})

it('takes documents, tells what is wrong with others, and goes on after a lost connection', async () => {
  // The third file has the type and content of a PDF, so its name alone gets it refused. One bad
  // file must not stop the good one.
  await choose(pdf('春季新品.pdf', 3), { ...pdf('空.pdf', 1), buffer: Buffer.alloc(0) }, pdf('歌.mp3', 1))
  await row('春季新品.pdf').getByText('已完成').waitFor()
  expect(await row('空.pdf').textContent()).toContain('文件是空的')
  expect(await row('歌.mp3').textContent()).toContain('只能上传')

  // Only the next gateway request fails; the retry gets through.
  await computer.route('**/gateway/api*', (route) => route.abort(), { times: 1 })
  const sent: string[] = []
  computer.on('request', (request) => sent.push(new URL(request.url()).pathname))
  await choose(pdf('价目.pdf', 1))
  await row('价目.pdf').getByText('上传失败').waitFor()
  await row('价目.pdf').getByRole('button', { name: '重试' }).click()
  await row('价目.pdf').getByText('已完成').waitFor()
  // Over both tries the file itself is sent once.
  expect(sent.filter((path) => path === '/oss/')).toHaveLength(1)

  // The same bytes under another name: the content is recognised, and the message gives the name
  // it was first stored under.
  await choose({ ...pdf('春季新品.pdf', 3), name: '副本.pdf' })
  await row('副本.pdf').getByText('文件已存在，名称为“春季新品.pdf”').waitFor()
})

it('shows the document in the app, and forgets the sign-in with the window', async () => {
  await computer.close()
  const next = await phone.context().newPage()
  await next.goto(`${app.address}/console`)
  await next.getByLabel('登录码').waitFor()

  await phone.bringToFront()
  await phone.getByRole('button', { name: '返回' }).click()
  const card = phone.getByRole('button', { name: '春季新品', exact: true })
  const cover = phone.locator('.material-card', { has: card }).locator('img')
  // `naturalWidth` stays 0 until an image has loaded, and also when it is broken.
  await expect.poll(() => cover.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
  await card.click()
  await phone.getByText('1/3').waitFor()
})
