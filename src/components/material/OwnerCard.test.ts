// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { type App, createApp, h, reactive } from 'vue'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { errorText } from '@/framework/errorText'
import OwnerCard from './OwnerCard.vue'
// The card fetches its dialogs late. Here they are at hand.
import '../contacts/AddGroupDialog.vue'
import '../contacts/AddLinkmanDialog.vue'

const GROUP = MaterialConstants.OwnerType.GROUP.value()
const open = vi.fn(async () => {})
const toast = vi.fn()
const getCustomerByUid = vi.fn()
const getGroupUser = vi.fn()

let app: App
let page: HTMLElement
// Relies on `show` having run in the test, since that sets both variables. Dialogs stand inside
// the page and go with it.
afterEach(() => {
  app.unmount()
  page.remove()
})

/** By then every answer has arrived, and a dialog has opened. */
const settle = () => new Promise((resolve) => setTimeout(resolve, 60))

async function show(given: object) {
  // Reactive, so that a test can put another person into a card that is already mounted.
  const props = reactive(given) as Record<string, unknown>
  app = createApp({ render: () => h(OwnerCard, props) })
  Object.assign(app.config.globalProperties, {
    open,
    ui: { toast },
    errorText,
    const: { material: MaterialConstants },
    context: { userId: () => 7 },
    util: { image: { getAvatar: () => '' }, share: { createMpaShareUrl: () => '' } },
    service: {
      customer: { getCustomerByUid },
      user: { avatarOf: () => '' },
      userGroup: { getGroupUser, getGroupMembers: async () => ({}), convertList: () => [] },
    },
  })
  page = document.body.appendChild(document.createElement('div'))
  // Marks the element as the page in front. Overlays look for this attribute, and `tapAdd`
  // searches for dialogs only inside this page.
  page.dataset.page = ''
  app.mount(page.appendChild(document.createElement('div')))
  await settle()
  return props
}

/** What the add button leads to: a page, or the main button of a dialog. */
async function tapAdd(): Promise<unknown> {
  // Forgets earlier calls, so that the first one found below belongs to this tap.
  open.mockClear()
  // Without an add button nothing is tapped and the result is undefined, which is what the cases
  // without a button expect.
  page.querySelector<HTMLElement>('[aria-label="添加联系人"], [aria-label="加入群组"]')?.click()
  await settle()
  return open.mock.calls[0] ?? page.querySelector('.van-popup .vy-button')?.textContent
}

const contact = { customerUid: 8, isContact: true }

// The user's own id is 7, as the mocked context answers. A list stands for the arguments of
// `open`, a text for the button of the dialog, and undefined for neither.
it.each([
  ['the user himself', { customerUid: 7 }, {}, ['/pages/MyCard']],
  ['a contact', contact, {}, ['/pages/address-book/linkman-detail', { linkman: contact, from: 'message' }]],
  ['a stranger', { customerUid: 8 }, {}, '添加到联系人'],
  ['a preview', { customerUid: 8 }, { readOnly: true }, undefined],
  ['somebody who is gone', null, {}, undefined],
])('the add button for %s', async (_case, customer, options, expected) => {
  getCustomerByUid.mockResolvedValue(customer)
  await show({ user: { uid: 8 }, ...options })
  expect(await tapAdd()).toEqual(expected)
})

it('the add button waits until the relation of the person who is shown is known', async () => {
  // Keeps the first lookup open, so that its answer can come after the card has moved on to
  // another person.
  let answerLate!: (customer: object) => void
  getCustomerByUid.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)))
  const props = await show({ user: { uid: 10 } })
  getCustomerByUid.mockRejectedValue({ errorMessage: '系统繁忙' })
  props.user = { uid: 11 }
  await settle()
  // This answer belongs to person 10 while 11 is shown, so it must not make the button lead to the
  // dialog.
  answerLate({ customerUid: 10 })
  expect(await tapAdd()).toBeUndefined()
  expect(toast).toHaveBeenLastCalledWith('系统繁忙')

  // The props stay the same from here on: once the lookup works, another tap is enough to reach
  // the dialog.
  getCustomerByUid.mockResolvedValue({ customerUid: 11 })
  expect(await tapAdd()).toBe('添加到联系人')
})

// In the last case the service would answer with a membership, but a group without an id still
// counts as not joined.
it.each([
  ['a member', 3, { id: 5 }, undefined],
  ['somebody else', 3, {}, '马上加入'],
  ['a group without an id', undefined, { id: 5 }, '马上加入'],
])('the add button of a group: %s', async (_case, id, membership, expected) => {
  getGroupUser.mockResolvedValue(membership)
  await show({ ownerType: GROUP, group: { id } })
  expect(await tapAdd()).toBe(expected)
})

it.each([
  [
    'leads to his home, also from a preview',
    { readOnly: true },
    [['/pages/address-book/user/home', { user: { uid: 8 } }]],
  ],
  ['leads nowhere beside the app', { readOnly: true, withoutHome: true }, []],
])('the owner %s', async (_case, options, expected) => {
  await show({ user: { uid: 8 }, ...options })
  // `open` is shared by the tests and its whole call list is compared, so earlier calls have to
  // go.
  open.mockClear()
  page.querySelector<HTMLElement>('.owner-card__owner')!.click()
  expect(open.mock.calls).toEqual(expected)
})
