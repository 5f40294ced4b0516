// @vitest-environment happy-dom
import { nextTick } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { $alert } from '../dialogs/alert'
import { $footerinput } from '../overlays/footerInput'
import { $loading } from '../overlays/loading'

// The checks compare the whole body markup with an empty string, so each test must start on an
// empty body.
beforeEach(() => {
  document.body.innerHTML = ''
  vi.useFakeTimers()
})

/**
 * Vue renders changed state only at its next flush, so the button is looked up after a tick. The
 * label must equal the button's whole text; without a match the click throws.
 */
async function tap(text: string): Promise<void> {
  await nextTick()
  const button = [...document.querySelectorAll('button')].find(({ textContent }) => textContent === text)
  button!.click()
  await nextTick()
}

it('an alert shows its text as it is written and leaves nothing behind', async () => {
  const onAnswer = vi.fn()
  $alert('first', ['否', '是'], onAnswer).setText('<b>a</b>')
  await nextTick()
  expect(document.querySelector('.vy-alert__text')!.textContent).toBe('<b>a</b>')
  expect(document.querySelector('header')).toBeNull()
  await tap('是')
  // The answer is the position of the label in the list: '是' stands second, which gives 1.
  expect(onAnswer).toHaveBeenCalledExactlyOnceWith(1)
  vi.advanceTimersByTime(300)
  expect(document.body.innerHTML).toBe('')

  const alert = $alert('second')
  await nextTick()
  alert.maskTap()
  // A tap beside the box does not close an alert; it still waits for its button.
  expect(alert.isShow).toBe(true)
  await tap('确定')
  expect(onAnswer).toHaveBeenCalledOnce()
})

it.each([
  ['for its time', () => void $loading('a', 2000), 2000],
  ['until it is closed', () => $loading('a').close(500), 500],
])('a loading box stays %s', (_case, open, time) => {
  open()
  // Tests both sides of the limit: for 2000 the box is still there at 1999 ms and gone at 2000.
  vi.advanceTimersByTime(time - 1)
  expect(document.querySelector('.vy-loading')).not.toBeNull()
  vi.advanceTimersByTime(1)
  expect(document.body.innerHTML).toBe('')
})

it('a loading box is closed by a tap', () => {
  $loading('a')
  vi.advanceTimersByTime(60_000)
  document.querySelector<HTMLElement>('.vy-loading')!.click()
  expect(document.body.innerHTML).toBe('')
})

it('the input bar hands out its text only when it is confirmed, to the call that asked', async () => {
  const first = vi.fn()
  // Closing without a confirmation must not call back, neither now nor when the second bar is
  // confirmed.
  $footerinput('旧', first).finish()
  vi.advanceTimersByTime(300)
  expect(document.body.innerHTML).toBe('')

  const second = vi.fn()
  $footerinput('', second)
  await nextTick()
  const field = document.querySelector('input')!
  expect([field.type, field.placeholder]).toEqual(['text', '请输入...'])
  field.value = '新'
  // Setting the value by script fires no event, so the component learns of the text only through
  // this one.
  field.dispatchEvent(new Event('input'))
  document.querySelector('form')!.dispatchEvent(new Event('submit'))
  expect(second).toHaveBeenCalledExactlyOnceWith('新')
  expect(first).not.toHaveBeenCalled()
})
