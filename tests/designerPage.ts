import type { FrameLocator, Page } from 'playwright-core'
import sharp from 'sharp'
import { expect } from 'vitest'

export async function startDesign(page: Page): Promise<FrameLocator> {
  await page.getByRole('button', { name: '新建' }).click()
  await page.getByText('模板画册').click()
  return designer(page)
}

export async function openDesign(page: Page, title: string): Promise<FrameLocator> {
  await page.locator('.material-card', { hasText: title }).first().click()
  return editMaterial(page)
}

/** The header may have made room for the material by now. */
export async function editMaterial(page: Page): Promise<FrameLocator> {
  await page.getByLabel('编辑', { exact: true }).dispatchEvent('click')
  return designer(page)
}

async function designer(page: Page): Promise<FrameLocator> {
  const frame = page.frameLocator('iframe')
  await frame.getByRole('button', { name: '添加图片' }).waitFor()
  return frame
}

export const photo = async (name: string, background: string) => ({
  name,
  mimeType: 'image/jpeg',
  buffer: await sharp({ create: { width: 80, height: 120, channels: 3, background } })
    .jpeg()
    .toBuffer(),
})

export async function addPhotos(page: Page, frame: FrameLocator, ...colours: string[]): Promise<void> {
  const before = await frame.locator('.page-tile').count()
  await frame.getByRole('button', { name: '添加图片' }).click()
  const chooser = page.waitForEvent('filechooser')
  await frame.getByText('相册').click()
  await (await chooser).setFiles(await Promise.all(colours.map((colour) => photo(`${colour}.jpg`, colour))))
  await expect.poll(() => frame.locator('.page-tile').count()).toBe(before + colours.length)
}

/** Waits until the person is told so. */
export const tell = (frame: FrameLocator, text: string) => frame.getByText(text).first().waitFor()

/** Waits until the design is saved, and comes back from its settings, which open by themselves. */
export async function returnFromSettings(page: Page): Promise<void> {
  // A second save tells it again while the first message fades.
  await page.getByText('保存成功！').first().waitFor()
  await page.getByPlaceholder('描述文件名').waitFor()
  await page.getByRole('button', { name: '返回' }).click()
  await page.getByPlaceholder('描述文件名').waitFor({ state: 'detached' })
}
