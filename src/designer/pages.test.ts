// @vitest-environment happy-dom
import { createApp, defineComponent, h } from 'vue'
import { expect, it, vi } from 'vitest'
import { installProgram } from '@/framework/install'
import type { Registries } from '@/framework/registries'
import PageStack from '@/phone/pages/PageStack.vue'
import { pageStack } from '@/phone/pages/pageStack'
import { pages, readQuery } from './pages'

vi.stubGlobal('__APP_VERSION__', '1.2.3')
vi.stubGlobal('matchMedia', () => ({ matches: true }))

// Of two equal keys the last wins. "a=b=c" splits into three parts, of which two are used, and "d"
// has no second part, hence undefined. An empty query still splits into one empty key. Nothing is
// decoded, so %22 stays.
it.each([
  ['?id=5&id=6', { id: '6' }],
  ['?a=b=c&d', { a: 'b', d: undefined }],
  ['?name=%22a%22', { name: '%22a%22' }],
  ['', { '': undefined }],
])('reads the query "%s" as it stands', (query, expected) => {
  expect(readQuery(query)).toEqual(expected)
})

it('starts every component of the page that the address names with the designer’s parameters', async () => {
  const started: unknown[] = []
  // Each part notes its name and the parameters its init receives. The tool is drawn inside the
  // page, which shows that nested components get them as well.
  const partOf = (name: string, children: () => unknown) =>
    defineComponent({ init: (params: unknown) => started.push([name, params]), render: () => children() })
  const tool = partOf('tool', () => 'tool')
  const rows = ['/', '/design-pad'].map((path) => ({
    path,
    component: async () => ({ default: partOf(path, () => h(tool)) }),
  }))
  const app = createApp(PageStack)
  installProgram(app, {
    registries: { util: {} } as Registries,
    pages,
    createTrace: () => ({ getInstance: vi.fn() }),
  })
  // The query stands before the "#", where readQuery finds it, and the path of the page behind it.
  location.href = 'http://localhost/hybrid/html/index.html?id=7#/design-pad'
  // The browser tells of the new address later.
  await new Promise((resolve) => setTimeout(resolve))
  pageStack.startInFrame(rows)
  app.mount(document.createElement('div'))
  await expect.poll(() => started).toEqual(['/design-pad', 'tool'].map((name) => [name, { id: '7' }]))

  // A path that is not in the rows empties the stack, and an empty hash leads to "/".
  location.hash = '#/unknown'
  await expect.poll(() => pageStack.pages).toEqual([])
  location.hash = ''
  await expect.poll(() => pageStack.top?.path).toBe('/')
  expect(history.state).toBeNull()
})
