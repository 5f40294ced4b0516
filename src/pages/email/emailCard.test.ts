/*
 * Checks cover addresses in the card's style: encoded ones stay, a lone percent sign survives,
 * quotes and round brackets get encoded.
 */
import { expect, it } from 'vitest'
import { emailCard } from './emailCard'

it.each([
  ['https://oss/木 (1).png', 'https://oss/%E6%9C%A8%20%281%29.png'],
  ['https://oss/%E6%9C%A8%2B.png', 'https://oss/%E6%9C%A8%2B.png'],
  ['https://oss/100%.png', 'https://oss/100%.png'],
  [`https://oss/a');color:red"><b>`, 'https://oss/a%27%29;color:red%22%3E%3Cb%3E'],
])('shows the cover %s', (cover, expected) => {
  expect(emailCard({ cover }, {}, '')).toContain(`background-image:url('${expected}')`)
})
