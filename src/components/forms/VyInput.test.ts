// @vitest-environment happy-dom
import { createApp, h, nextTick, reactive } from 'vue'
import { expect, it } from 'vitest'
import VyInput from './VyInput.vue'

// The host still holds '王' while the field already reads '王xiao', so a render that wrote the prop
// back would wipe out the unfinished syllables.
it('keeps what an input method is composing while something beside the field changes', async () => {
  const props = reactive({ value: '王', suffix: '1 人' })
  const root = document.createElement('div')
  createApp({ render: () => h(VyInput, props) }).mount(root)
  const field = root.querySelector('input')!
  field.value = '王xiao'
  field.dispatchEvent(new InputEvent('input', { isComposing: true }))
  // Changing only the suffix forces such a render.
  props.suffix = '2 人'
  await nextTick()
  expect(root.textContent).toContain('2 人')
  expect(field.value).toBe('王xiao')
})
