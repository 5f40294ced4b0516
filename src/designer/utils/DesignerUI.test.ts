// @vitest-environment happy-dom
import { nextTick } from 'vue'
import { expect, it } from 'vitest'
import { pageStack } from '@/phone/pages/pageStack'
import { DesignerUI } from './DesignerUI'

const buttons = () => [...document.querySelectorAll('button')]

// The refusal stands first and the agreement last, whatever is clicked.
it.each([
  ['确定', true],
  ['取消', false],
])('asks with the agreement last, and takes "%s" as %s', async (text, decision) => {
  const answer = new DesignerUI().decide('是否删除该页？')
  // Vue draws the dialog only in its next update.
  await nextTick()
  expect(buttons().map(({ textContent }) => textContent)).toEqual(['取消', '确定'])
  buttons()
    .find(({ textContent }) => textContent === text)!
    .click()
  expect(await answer).toBe(decision)
  // The dialog is not gone at once after the click, so the page is polled until it is empty.
  await expect.poll(() => document.body.innerHTML).toBe('')
})

it('settles when the page goes that the question stands on', async () => {
  pageStack.startInFrame(['/', '/next'].map((path) => ({ path, component: async () => ({ default: {} }) })))
  const answer = new DesignerUI().decide('是否删除该页？')
  await nextTick()
  location.hash = '#/next'
  // Tells of the new address right away instead of waiting for the browser.
  dispatchEvent(new Event('hashchange'))
  // Undefined is neither yes nor no: nobody has answered.
  expect(await answer).toBeUndefined()
  expect(document.body.innerHTML).toBe('')
})
