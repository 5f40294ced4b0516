// @vitest-environment happy-dom
import { createApp, h, nextTick, reactive } from 'vue'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { errorText } from '@/framework/errorText'
import { chooseProgram, type Program } from '../program'
import MaterialCard, { type CardMaterial } from './MaterialCard.vue'

const service = {
  material: {
    favoriteMaterial: vi.fn(),
    cancelFavoriteMaterial: vi.fn(),
    sendMaterialFavoriteStat: vi.fn(),
    download: vi.fn(),
    sendMaterialDownloadStat: vi.fn(),
  },
}
const helper = { download: vi.fn() }
const ui = { toast: vi.fn(), alert: vi.fn() }

beforeEach(() => {
  // Resetting also drops the answers that a test gave to the mocks, so every test sets up those it
  // needs. The program is chosen again because a test may have switched to the designer.
  vi.resetAllMocks()
  chooseProgram('main')
})

/**
 * Mounts the card in an element outside the document, with the globals that it reads mocked.
 */
function show(props: { material: CardMaterial } & Record<string, unknown>) {
  const element = document.createElement('div')
  const app = createApp({ render: () => h(MaterialCard, props) })
  Object.assign(app.config.globalProperties, {
    errorText,
    failureText: (sentence: string) => sentence,
    context: { userId: () => 1 },
    service,
    ui,
    util: { helper, image: { getListCover: (url: string) => url }, dates: { format: () => '2021.3.5' } },
    frontendTrace: { getInstance: () => 'reporter' },
  })
  app.mount(element)
  const press = async (label: string) => {
    element.querySelector<HTMLElement>(`.material-card__corner [aria-label="${label}"]`)!.click()
    // A timer runs after the promise callbacks that are already queued, so the effects of mocks
    // that answer at once are visible when this returns.
    await new Promise((resolve) => setTimeout(resolve))
  }
  // The parts come in document order, which is why the expected lists end with the name.
  const texts = () =>
    [...element.querySelectorAll('.material-card__facts > *, .material-card__name')].map((part) =>
      part.textContent!.trim(),
    )
  return { element, press, texts }
}

const book = { id: 1, name: 'a.b.pdf', fileTypeView: 'PDF', pv: 7 }

// The fields are laid over `book`, and the last column holds further props of the card. The name
// 'a.b.pdf' loses only what follows its last dot and becomes 'a.b'.
it.each<[string, Program, object, string[], object?]>([
  ['type, views and the name up to its last dot', 'main', {}, ['PDF', '7', 'a.b']],
  ['no count without views', 'main', { pv: 0 }, ['PDF', 'a.b']],
  ['a live one has no count', 'main', { isLive: true }, ['服务窗', 'a.b']],
  ['but has one in the designer', 'designer', { isLive: true }, ['直播', '7', 'a.b']],
  ['a small card has the name alone', 'main', {}, ['a.b'], { small: true }],
  ['a block has the count alone, which may be 0', 'main', { pv: undefined }, ['0'], { block: true }],
  ['a material without a name', 'main', { name: undefined }, ['PDF', '7', '']],
])('tells of a material: %s', (_case, program, fields, texts, props) => {
  chooseProgram(program)
  expect(show({ material: { ...book, ...fields }, ...props }).texts()).toEqual(texts)
})

describe('the heart', () => {
  // The record is reactive so that the card redraws when `hasCollection` changes. Without the
  // `consumer` permission there would be no heart to tap.
  const liked = (isLiked: boolean) =>
    reactive<CardMaterial>({ ...book, hasCollection: isLiked, iPermissions: { consumer: true } })

  it.each([
    ['a favourite', false, service.material.favoriteMaterial],
    ['a removal', true, service.material.cancelFavoriteMaterial],
  ])('changes at once, and back with the reason when %s is refused', async (_case, isLiked, call) => {
    let refuse = (_reason: object) => {}
    // The call stays open until the test rejects it by `refuse`, so the icon can be checked before
    // any answer has come.
    call.mockReturnValue(new Promise((_resolve, reject) => (refuse = reject)))
    const onClick = vi.fn()
    const material = liked(isLiked)
    const { element, press } = show({ material, onClick })
    await press(isLiked ? '取消收藏' : '收藏')
    // No answer has arrived yet: the icon has changed on the tap alone.
    expect(element.querySelector('.icon-love-red') !== null).toBe(!isLiked)
    refuse({ errorMessage: '没有权限' })
    await vi.waitFor(() => expect(ui.alert).toHaveBeenCalledWith('没有权限'))
    await nextTick()
    expect(element.querySelector('.icon-love-red') !== null).toBe(isLiked)
    expect(service.material.sendMaterialFavoriteStat).not.toHaveBeenCalled()
    // A tap on the heart must not count as a tap on the card as well.
    expect(onClick).not.toHaveBeenCalled()
  })

  it.each([
    ['the first of three', ['lost', 'kept', 'kept'], true],
    ['the last of three', ['kept', 'kept', 'lost'], false],
    ['the last two of three', ['kept', 'lost', 'lost'], true],
  ])('shows what is stored after quick taps, %s lost', async (_case, answers, isStored) => {
    for (const [index, answer] of answers.entries()) {
      // The material starts without a heart, so taps 1 and 3 add it and tap 2 removes it. Each
      // answer is queued on the mock that its tap will reach.
      const call = index % 2 ? service.material.cancelFavoriteMaterial : service.material.favoriteMaterial
      call.mockImplementationOnce(async () => {
        if (answer === 'lost') throw { errorMessage: '没有网络' }
      })
    }
    const material = liked(false)
    const { element } = show({ material })
    // The ending matches both '收藏' and '取消收藏', so the button is found in either state.
    const button = element.querySelector<HTMLElement>('.material-card__corner [aria-label$="收藏"]')!
    // All taps are made without waiting, so they come before the first answer is handled.
    for (let taps = 0; taps < answers.length; taps++) button.click()
    await new Promise((resolve) => setTimeout(resolve))
    // The last request that was kept decides. With kept, lost, lost the first tap stored the
    // favourite and both later changes failed, so it stays true; with kept, kept, lost the removal
    // was the last to be stored, which gives false.
    expect(material.hasCollection).toBe(isStored)
    // Only a failure of the last tap is told; one that a later tap has overtaken stays silent.
    expect(ui.alert).toHaveBeenCalledTimes(answers.at(-1) === 'lost' ? 1 : 0)
  })

  it.each([
    ['in a list to share', { isShare: true }, { consumer: true }],
    ['on what is his own', {}, { consumer: false }],
  ])('is not there %s', (_case, props, iPermissions) => {
    const { element } = show({ material: { ...book, iPermissions }, ...props })
    expect(element.querySelector('.material-card__corner button')).toBeNull()
  })
})

it('puts its own record into the selection of its host and takes it out again', async () => {
  const material = reactive({ ...book })
  // The list already holds an equal record with the same id, but not the same object. The tap
  // still adds the card's own record, which makes two.
  const list = reactive<CardMaterial[]>([{ ...book }])
  const { press } = show({ material, isSelection: true, selection: list })
  await press('a.b')
  expect(list).toHaveLength(2)
  await press('a.b')
  expect(list).toEqual([book])

  const onSelected = vi.fn()
  await show({ material, isSelection: true, selection: material, onSelected }).press('a.b')
  // With a single choice, a tap on the chosen record reports an empty object in its place.
  expect(onSelected).toHaveBeenCalledWith({})
})

it.each([
  ['a stored file', true, true, '下载成功！'],
  ['a refused address', false, true, '下载失败'],
  ['a broken transfer', true, false, '下载失败'],
])('tells how a download ended: %s', async (_case, hasAddress, isFetched, message) => {
  // Serves both steps of a download, the request for the address and the transfer, so that each
  // can fail on its own.
  const answer = async (isGood: boolean) => {
    if (!isGood) throw new Error('refused')
    return '/file'
  }
  service.material.download.mockImplementation(() => answer(hasAddress))
  helper.download.mockImplementation(async () => ({ filename: await answer(isFetched) }))
  const material = { ...book, etag: 'e', name: '../../x.jpg', pageType: 'picture_list' }
  await show({ material }).press('下载')
  await vi.waitFor(() => expect(ui.toast).toHaveBeenCalledWith(message))
  const isDone = hasAddress && isFetched
  // A download is counted only when both steps have succeeded.
  expect(service.material.sendMaterialDownloadStat).toHaveBeenCalledTimes(isDone ? 1 : 0)
  if (!isDone) return
  // The slashes of the name become underscores, so '../../x.jpg' cannot lead out of the download
  // folder. The name as it was given goes along in `simpleName`.
  expect(helper.download).toHaveBeenCalledWith(
    '/file',
    {
      filename: '_downloads/.._.._x.jpg',
      etag: 'e',
      simpleName: '../../x.jpg',
      createTime: '2021.3.5',
      askedBy: 1,
    },
    expect.anything(),
  )
})
