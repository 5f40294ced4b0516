// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { DesignerHelper } from '@/designer/utils/DesignerHelper'
import { LocalStorage } from '@/framework/LocalStorage'
import { registries } from '@/framework/registries'
import { designerStore } from '@/phone/keyValueStore'
import { tellPrograms } from '@/phone/layers/programs'
import { Helper } from './Helper'
import { Objects } from './Objects'
import { StringUtils } from './StringUtils'

const helper = new Helper()
const strings = new StringUtils()

// Each row names a Helper method, then inputs it must accept and inputs it must refuse. The number
// 19800001001 passes because it is turned into text first, '010 8000000 转 1' because the pattern
// has no end anchor; 'a.JPG' fails because case counts.
it.each([
  [
    'isMobile',
    ['13800001001', '17500001001', 19800001001],
    ['12800001001', '14400001001', '1380000100', '14,00001001'],
  ],
  ['isTel', ['0571-80000000', '010 8000000 转 1'], ['571-80000000']],
  ['isEmail', ['a.b+c@d-e.com.cn'], ['a@b', 'a@b.c d', '']],
  ['isURL', ['见 https://a.example/b'], ['a.example', '[]://x']],
  ['isZh', ['〇', 'a中'], ['a〇', 'abc']],
  ['isDate', ['2000-02-29', '2024-12-31'], ['1900-02-29', '2023-04-31', '0000-01-01', '2024-1-1']],
  ['isIP', ['在 192.168.0.255 上'], ['1.2.3', '300.1.1.']],
  ['isPicture', ['a.jpeg'], ['a.JPG', 'jpg', null]],
] as const)('%s', (name, accepted, refused) => {
  const test = (input: unknown) => helper[name](input as string)
  // Filtering leaves the misjudged inputs, so a failure shows which ones they are.
  expect(accepted.filter((input) => !test(input))).toEqual([])
  expect((refused as readonly unknown[]).filter(test)).toEqual([])
})

it.each([
  ['13000000000', true, true],
  ['14000000000', false, false],
  ['16500000000', false, false],
  ['0571-80000000', true, false],
  ['(0571)80000000', true, false],
  ['8000000', true, false],
  ['800000', false, false],
  ['130-0000-0000', false, false],
])('%s is a phone number: %s, strictly: %s', (text, isPhone, isMobile) => {
  // The second argument narrows the check to mobile numbers, so '0571-80000000' passes the first
  // call and fails the second.
  expect([strings.isPhone(text), strings.isPhone(text, true)]).toEqual([isPhone, isMobile])
})

it('trims what people type', () => {
  expect(strings.trim('\u3000a b\n')).toBe('a b')
  expect([strings.trimTag(' #a#b# '), strings.trimTag('# #'), strings.trimTag(null)]).toEqual(['a#b', '', ''])
})

it('hashes texts', () => {
  // For 'abc' the hash goes 97, 31 * 97 + 98 = 3105, 31 * 3105 + 99 = 96354. The last text lands
  // on the lowest signed 32-bit number.
  expect(['', 'abc', 'polygenelubricants'].map((text) => helper.hashCode(text))).toEqual([
    '0',
    '96354',
    '-2147483648',
  ])
  expect(helper.md5Str('中')).toBe('aed1dfbc31703955e64806b799b67645')
})

it('draws four different numbers', () => {
  // The range holds exactly four numbers, so the sorted outcome is certain despite the random
  // draw, and a repeated pick would show.
  const drawn = helper.getRandomValues(0, 4)
  expect(drawn.sort()).toEqual([0, 1, 2, 3])
})

// Runs before the tests above too. Helper reads the debug flag from the registries whenever it
// opens its store, so they must be filled first.
beforeEach(() => {
  localStorage.clear()
  Object.assign(registries, {
    config: { system: { isDebug: false } },
    storage: new LocalStorage(designerStore),
    util: { native: { isIphone: () => false } },
  })
})
afterEach(() => void vi.useRealTimers())

describe.each([
  ['main app', Helper],
  ['designer', DesignerHelper],
])('search history of the %s', (_program, Program) => {
  it('keeps the ten latest texts, each once', () => {
    const texts = Array.from({ length: 11 }, (_, index) => `t${index}`)
    for (const text of texts) new Program().putSearchHistory('find', text)
    const shown = new Program().getSearchHistory('find')
    // Of t0 to t10 the oldest, t0, falls off. Each call has a new instance, so the list must come
    // from the store.
    expect(shown).toEqual(texts.slice(1).reverse())
    // A non-empty list handed in is itself changed and returned, hence toBe; t5 moves to the front
    // instead of appearing twice.
    expect(new Program().putSearchHistory('find', 't5', shown)).toBe(shown)
    expect(shown.slice(0, 3)).toEqual(['t5', 't10', 't9'])
    expect(new Program().getSearchHistory('find')).toEqual(shown)
    new Program().clearSearchHistory('find')
    expect(new Program().getSearchHistory('find')).toEqual([])
  })
})

it.each([
  ['the order of members', { a: 1, b: [1, { c: null }] }, { b: [1, { c: null }], a: 1 }, true],
  ['types', { a: 1 }, { a: '1' }, false],
  ['one member more', { a: 1 }, { a: 1, b: undefined }, false],
  ['deep differences', { a: [{ b: 1 }] }, { a: [{ b: 2 }] }, false],
  ['nothing and an empty record', null, {}, false],
  ['nothing at all', undefined, undefined, true],
])('compares records by %s', (_case, first, second, isEqual) => {
  expect(new Objects().equals(first, second)).toBe(isEqual)
  expect(new Objects().equals(second, first)).toBe(isEqual)
})

it('leaves the designer only when the back key is pressed twice within a second', () => {
  vi.useFakeTimers()
  vi.spyOn(window, 'close').mockImplementation(() => {})
  const press = (pause: number) => {
    // The pause precedes the press: the second comes 1500 ms after the first, too late for a pair,
    // the third only 500 ms after the second.
    vi.advanceTimersByTime(pause)
    return tellPrograms('back') ? 'stays' : 'leaves'
  }
  new DesignerHelper().bindQuit('pad')
  expect([press(0), press(1500), press(500)]).toEqual(['stays', 'stays', 'leaves'])
  // With the stored list emptied, a single press leaves, even 5000 ms after the last one.
  registries.storage.set('route.path', [])
  expect(press(5000)).toBe('leaves')
})
