// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { decodeParams, encodeParams } from './navigation'

// Without a third entry the parameters must arrive unchanged.
it.each([
  ['records and texts', { user: { a: [1, '中&='] }, title: '100%' }, undefined],
  [
    'what counts as false arrives as an empty text',
    { id: 0, on: false, no: null },
    { id: '', on: '', no: '' },
  ],
])('parameters travel: %s', (_case, params, arrived) => {
  expect(decodeParams(encodeParams(params))).toEqual(arrived ?? params)
})

// `100%` is no valid escape sequence, so it stays raw. Only the first equals sign splits a pair,
// and 5 arrives as a number because it parses as JSON.
it.each([
  ['text=plain%20words', { text: 'plain words' }],
  ['text=100%', { text: '100%' }],
  ['id=5&a=b=c', { id: 5, a: 'b=c' }],
  ['', {}],
])('typed parameters are read: %s', (query, params) => {
  expect(decodeParams(query)).toEqual(params)
})
