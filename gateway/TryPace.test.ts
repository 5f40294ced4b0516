/*
 * Checks how tries for one number are slowed down and refused, and which addresses count as one
 * caller. `book` is handed a fixed `now`, so no test really waits and the sums come out exact.
 */
import { expect, it } from 'vitest'
import { Allowance } from './Allowance'
import { callerAddress } from './callerAddress'
import { TryPace } from './TryPace'

const mobile = '13800000000'
const refusal = '尝试次数过多，请稍后再试'

it('slows down who tries again and again, also at once, and leaves others alone', () => {
  const pace = new TryPace(new Allowance(100, 1000))
  const book = (from: string) => pace.book({ from, mobile }, 1_000_000)
  // The fifth try sets the first pause, 1 s, and later ones double it. Waits add up: 1, 1 + 2, 1 +
  // 2 + 4 s.
  expect(Array.from({ length: 9 }, () => book('10.0.0.1'))).toEqual([0, 0, 0, 0, 0, 1000, 3000, 7000, 15_000])
  // The ninth added 16 s, so this one would wait 31 s.
  expect(() => book('10.0.0.1')).toThrow(refusal)
  expect(book('10.0.0.2')).toBe(0)

  pace.succeed({ from: '10.0.0.1', mobile })
  expect(book('10.0.0.1')).toBe(0)
})

it('lets many callers together have few tries, without shutting out whoever has got in before', () => {
  const pace = new TryPace(new Allowance(20, 1000))
  pace.succeed({ from: 'home', mobile })
  const triedFrom = (from: string, now = 1_000_000) => {
    try {
      return pace.book({ from, mobile }, now) === 0
    } catch {
      return false
    }
  }
  expect(
    Array.from({ length: 500 }, (_, index) => triedFrom(`10.0.2.${index}`)).filter(Boolean),
  ).toHaveLength(20)
  expect(triedFrom('home')).toBe(true)
  // Two seconds give back two of the twenty tries.
  expect([triedFrom('10.0.1.1', 1_002_000), triedFrom('10.0.1.2', 1_002_000)]).toEqual([true, true])
  expect(triedFrom('10.0.1.3', 1_002_000)).toBe(false)
})

it.each([
  ['192.0.2.7', '192.0.2.7'],
  ['::ffff:192.0.2.7', '192.0.2.7'],
  ['2001:db8:1:2:3:4:5:6', '2001:db8:1:2'],
  ['2001:db8::6', '2001:db8:0:0'],
  ['::1', '0:0:0:0'],
])('knows %s as %s', (ip, address) => expect(callerAddress({ ip })).toBe(address))
