/*
 * Checks the order of the reports on a batch, above all which one carries isEnd. The upload helper
 * gives each picture its own duration in times, runs uploadImages and collects the reports. A name
 * that starts with "bad" gets a failed answer, any other is stored under its own name.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { GatewayClient } from '@/framework/GatewayClient'
import { registries } from '@/framework/registries'
import { type MediaUploadStatus, uploadImages } from './mediaReports'

/** Milliseconds that each picture takes. */
const times: Record<string, number> = {}
vi.mock('@/phone/files', () => ({ readFile: async (path: string) => new File(['abcd'], path) }))
vi.mock('@/phone/uploader', () => ({
  async uploadForm({ fields }: { fields: { file: File } }) {
    const { name } = fields.file
    await new Promise((resolve) => setTimeout(resolve, times[name]))
    // Without success in the answer, readAnswer throws the parsed answer itself, and its
    // errorMessage ends up in the report.
    return JSON.stringify(name.startsWith('bad') ? { errorMessage: '不行' } : { success: true, data: name })
  },
}))

beforeEach(() => {
  registries.config = {
    url: { uploadService: '', ossUrl: 'https://oss/' },
  } as unknown as typeof registries.config
  registries.context = { session: () => 's' } as typeof registries.context
  registries.request = {
    checkResponse: async (text: string) => JSON.parse(text),
  } as unknown as GatewayClient
})

async function upload(pictures: Record<string, number>): Promise<MediaUploadStatus[]> {
  Object.assign(times, pictures)
  const reports: MediaUploadStatus[] = []
  const files = Object.keys(pictures).map((url) => ({ url, tag: url }))
  await uploadImages({ files }, (status) => reports.push(status))
  return reports
}

it('closes a batch with a success, after every failure', async () => {
  // The failure takes longest on purpose: a and b are done while bad still runs for its 60 ms.
  // Each success releases the one held before it, and the last waits until bad has been reported.
  const reports = await upload({ a: 1, bad: 60, b: 20, c: 5 })
  expect(reports.map(({ tag }) => tag).sort()).toEqual(['a', 'b', 'bad', 'c'])
  expect(reports.filter(({ isEnd }) => isEnd)).toEqual([reports.at(-1)])
  expect(reports.at(-1)).toMatchObject({ status: '3', url: `https://oss/${reports.at(-1)!.tag}` })
  expect(reports.find(({ status }) => status === '-1')).toMatchObject({ tag: 'bad', errormessage: '不行' })
})

it('closes no batch in which everything failed', async () => {
  // No success means nothing is held, so no closing report follows: the array must match in
  // length, too.
  expect(await upload({ bad1: 1, bad2: 1 })).toMatchObject([{ status: '-1' }, { status: '-1' }])
})
