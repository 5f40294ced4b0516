// @vitest-environment happy-dom
import { readFileSync } from 'node:fs'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { registries } from '@/framework/registries'
import { askToShare } from '@/phone/share'
import { localGateway } from './testing'

vi.mock('@/phone/share', () => ({ askToShare: vi.fn(async () => true) }))

const OWNER = '13800001001'
const CUSTOMER = '13800001002'

let gateway: Awaited<ReturnType<typeof localGateway>>
const toast = vi.fn()

beforeAll(async () => {
  gateway = await localGateway()
  // Keeps the other utilities and replaces `ui` by an object with nothing but the spy.
  registries.util = { ...registries.util, ui: { toast } } as never
})
afterAll(() => gateway.close())
// Clears the recorded calls but keeps the implementations, so askToShare still answers true.
beforeEach(() => vi.clearAllMocks())

it('sends an e-mail in which the link opens the material, for whoever may share it', async () => {
  const { material, share } = registries.service
  await gateway.enter(OWNER, '陈建国')
  const id = await material.uploadOl('春季样册.ol', '', '<page>春</page>')
  const { etag } = await material.getById(id)
  const send = () =>
    share.sendEmail(
      etag!,
      'li@client.example',
      { 'li@client.example': '' },
      '<a href="${MATERIAL_EXTRACT_URL}">',
    )
  await send()
  // The outbox holds one JSON record per line. Trimming removes the final line break, which would
  // otherwise leave an empty last entry, and the slice takes the newest mail.
  const [line] = readFileSync(`${gateway.dataFolder}/outbox.jsonl`, 'utf8').trim().split('\n').slice(-1)
  const { to, text } = JSON.parse(line) as { to: string; text: string }
  expect([to, text]).toEqual([
    'li@client.example',
    expect.stringMatching(`^<a href="http.*/open/h5\\?id=${id}&`),
  ])

  // The customer's first mail has to go through. Only then does the later refusal show that the
  // change of scope caused it.
  await gateway.enter(CUSTOMER)
  await send()
  await gateway.enter(OWNER, '陈建国')
  await material.editScope(id, 4, 0)
  await gateway.enter(CUSTOMER)
  await expect(send()).rejects.toMatchObject({ errorMessage: '没有权限' })
})

it('hands the chat app what there is, and tells how it went', async () => {
  const { share } = registries.service
  const material = { name: '样册.ol', cover: 'https://oss/a.jpg', etag: 'e1' }
  await share.shareFileToWxFriend(material)
  await share.shareTextToWxFriend('你好')
  const [[file], [text]] = vi.mocked(askToShare).mock.calls
  expect(file).toMatchObject({
    title: '样册.ol',
    pictures: [material.cover],
    link: expect.stringMatching('etag=e1&muid='),
  })
  expect(file.picture).toBe('https://oss/a.jpg?x-oss-process=image/resize,w_240')
  expect(text).toMatchObject({ title: '你好', description: '你好', pictures: undefined, link: undefined })
  expect(toast.mock.calls).toEqual([['分享到微信成功！ '], ['分享到微信成功！ ']])

  // Holds for one call only. The service catches the failure and logs it, so the promise still
  // resolves and the count of toasts stays at the two from above.
  vi.mocked(askToShare).mockResolvedValueOnce(false)
  const log = vi.spyOn(console, 'log').mockReturnValue()
  await share.shareImageToWxFriend([material.cover])
  expect(toast).toHaveBeenCalledTimes(2)
  expect(log).toHaveBeenCalledWith('分享到微信失败: -2 - 用户取消')
})
