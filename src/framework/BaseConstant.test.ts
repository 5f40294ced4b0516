/*
 * Checks the enumeration base class on two small enumerations. Their entries are chosen for the
 * edge cases: a shared value, two bits in one entry, a bit above the 32nd, an empty name and a
 * member that is no entry.
 */
import { describe, expect, it } from 'vitest'
import { BaseConstant } from './BaseConstant'

class Flag extends BaseConstant {
  static readonly NONE = new BaseConstant('none', 0, '无')
  static readonly LOW = new BaseConstant('flag.low', 2 ** 3, '低')
  static readonly TWIN = new BaseConstant('flag.twin', 2 ** 3, '同')
  static readonly PAIR = new BaseConstant('flag.pair', 3, '双')
  static readonly HIGH = new BaseConstant('flag.high', 2 ** 33, '高')
  static readonly UNNAMED = new BaseConstant('', 5, '')
  static readonly LIMIT = 7
}

/**
 * Inherits the statics of Flag, but the lookups see only the members defined on the class itself.
 */
class Other extends Flag {
  static readonly OWN = new BaseConstant('own', 1, '自己')
}

describe('flags of an attribute word', () => {
  // PAIR is 3 and needs both bits, so the word 1 isn't enough. Cut to 32 bits, 2^33 would be 0 and
  // seem to be in every word, 2 included.
  it.each([
    ['every bit is needed', Flag.PAIR, 1, false],
    ['the word may be text', Flag.LOW, '8', true],
    ['a text is read up to its first other character', Flag.LOW, ' 8.9x', true],
    ['a high bit beside a low one', Flag.HIGH, 2 ** 33 + 8, true],
    ['a high bit is not taken for a low one', Flag.HIGH, 2, false],
    ['0 is in 0', Flag.NONE, 0, true],
    ['0 is in a text without digits', Flag.NONE, 'x', true],
    ['nothing is in an absent word', Flag.NONE, undefined, false],
  ])('isAttrIn: %s', (_case, flag, word, expected) => {
    expect(flag.isAttrIn(word)).toBe(expected)
  })

  // The last two columns are the word with the flag added and with it removed. 8589934600 is 2^33
  // + 8. Removing from a negative word gives 0, whatever the flag.
  it.each([
    ['a low flag keeps the high one', Flag.LOW, 2 ** 33, 8589934600, 2 ** 33],
    ['a high flag', Flag.HIGH, '8', 2 ** 33 + 8, 8],
    ['a flag that is set', Flag.LOW, 2 ** 33 + 8, 2 ** 33 + 8, 2 ** 33],
    ['an absent word', Flag.LOW, undefined, 8, 0],
    ['an empty word', Flag.LOW, '', 8, 0],
    ['a negative word loses all', Flag.LOW, -1, -1, 0],
  ])('addAttr and removeAttr: %s', (_case, flag, word, added, removed) => {
    expect([flag.addAttr(word), flag.removeAttr(word)]).toEqual([added, removed])
  })

  // One common bit is enough here, unlike in isAttrIn: the 1 in the word brings in PAIR, which is
  // 3. The word 0 shares no bit, not even with NONE.
  it('lists the labels that share a bit with the word', () => {
    expect(Flag.getCnameByBitValue(2 ** 33 + 1)).toBe('双,高')
    expect(Flag.getCnameByBitValue(0)).toBe('')
  })
})

describe('lookups', () => {
  // UNNAMED is left out for its empty name, and LIMIT because it is a plain number.
  it('cover the named entries of the class itself, in their order', () => {
    expect(Flag.getNameList()).toEqual(['none', 'flag.low', 'flag.twin', 'flag.pair', 'flag.high'])
    expect(Other.getEnumList()).toEqual([Other.OWN])
  })

  // LOW and TWIN both have the value 8, and the first one wins. An empty text is not taken for 0.
  it.each([
    [0, Flag.NONE],
    [8, Flag.LOW],
    ['8', Flag.LOW],
    ['', null],
    [undefined, null],
    [99, null],
  ])('getByValue(%j)', (value, expected) => {
    expect(Flag.getByValue(value)).toBe(expected)
  })

  // The name is the one given to the constructor, "flag.low", not the static member's name LOW.
  it('go by the name that travels, and by the value as text for all but the label', () => {
    expect(Flag.getByName('flag.low')).toBe(Flag.LOW)
    expect([Flag.getByName('LOW'), Flag.getByName(''), Flag.getValueByName('LOW')]).toEqual([
      null,
      null,
      null,
    ])
    expect(Flag.getNameByValue('3')).toBe('flag.pair')
    expect([Flag.getCnameByValue(3), Flag.getCnameByValue('3')]).toEqual(['双', null])
  })

  // A given option takes the place of "全部" and doesn't join it.
  it('put "all" or the given option before the select options', () => {
    const own = { value: 1, label: '自己' }
    expect(Other.getSelectOptionsByCnameAndValueWithAll()).toEqual([{ value: '', label: '全部' }, own])
    const first = { value: 'x', label: '请选择' }
    expect(Other.getSelectOptionsByCnameAndValueWithAll(first)).toEqual([first, own])
  })
})
