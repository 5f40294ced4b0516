/*
 * Runs `brokenRule` over texts against two ordered rules.
 */
import { expect, it } from 'vitest'
import { brokenRule, type FieldRule } from './rules'

const rules: FieldRule[] = [
  { type: 'email', message: 'email' },
  { pattern: /^.{5,}$/, message: 'short' },
]
const isEmail = (text: string) => text.includes('@')

// 'a@b' passes the email stub, but its three characters miss the pattern's five.
it.each([
  ['', ''],
  ['a@b.c', ''],
  ['abcdef', 'email'],
  ['a@b', 'short'],
])('"%s" breaks the rule "%s"', (text, message) => {
  expect(brokenRule(text, rules, isEmail)).toBe(message)
})
