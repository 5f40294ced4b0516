import { expect, it } from 'vitest'
import { system } from './system'

it('sizes an A4 page', () => {
  expect(system.materialA4StyleComputed()).toBe(system.materialA4Style)
  expect(system.materialA4StyleComputed(10, -20)).toBe('width:430px;height:574px;')
})
