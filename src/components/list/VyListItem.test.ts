// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { createApp, h, reactive } from 'vue'
import VyListItem from './VyListItem.vue'

const item = { id: 12 }
const other = { id: 7 }

it.each([
  ['adds its record to a list', [other], [other, item]],
  ['finds a key written as a text', [{ id: '12' }, other], [other]],
  ['empties a single choice', { id: 12 }, null],
  ['takes the place of another single choice', other, item],
  ['chooses nothing into nothing', null, null],
])('a tap on the row %s', (_case, before, after) => {
  // A list is copied to keep the table's own array unchanged, and is reactive because the row
  // changes it in place.
  const selects = Array.isArray(before) ? reactive([...before]) : before
  let reported: unknown
  const app = createApp({
    render: () =>
      h(VyListItem, {
        selection: true,
        item,
        itemKey: 'id',
        selects,
        onToggle: (model: unknown) => (reported = model),
      }),
  })
  const row = app.mount(document.createElement('div')).$el as HTMLElement
  row.click()
  expect(reported).toEqual(after)
  // A list is both reported and changed itself. With [{ id: '12' }, other] the row of id 12 takes
  // out the entry whose key is a text, which leaves [other].
  if (Array.isArray(before)) expect(selects).toEqual(after)
  app.unmount()
})
