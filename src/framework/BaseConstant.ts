/** A word of flags as records and page parameters bring it: a number, its decimal text, or nothing. */
export type AttributeWord = number | string | null | undefined

export interface SelectOption {
  value: string | number
  label: string
}

// Flags reach 2^33, where the bit operators of plain numbers cut off, so all bit work is done on BigInt.
function toBits(word: AttributeWord): bigint {
  if (typeof word === 'number') return Number.isFinite(word) ? BigInt(Math.trunc(word)) : 0n
  return BigInt(/^\s*([+-]?\d+)/.exec(word ?? '')?.[1] ?? 0)
}

/**
 * One entry of an enumeration. An enumeration is a class derived from this one, whose static members
 * are its entries; the static lookups work over the entries of the class on which they are called.
 */
export class BaseConstant {
  constructor(
    private readonly _name: string,
    private readonly _value: number,
    private readonly _cname: string,
    private readonly _desc?: string,
  ) {
    // Vue leaves frozen objects alone, so an entry kept in a component's data stays the same object.
    Object.freeze(this)
  }

  name(): string {
    return this._name
  }

  value(): number {
    return this._value
  }

  /** The label shown to people. */
  cname(): string {
    return this._cname
  }

  desc(): string | undefined {
    return this._desc
  }

  numberValue(): number {
    return Math.trunc(this._value)
  }

  isAttrIn(word: AttributeWord): boolean {
    const bits = toBits(this._value)
    return word != null && (toBits(word) & bits) === bits
  }

  addAttr(word: AttributeWord): number {
    return Number(toBits(word) | toBits(this._value))
  }

  removeAttr(word: AttributeWord): number {
    const bits = toBits(word)
    return bits > 0n ? Number(bits & ~toBits(this._value)) : 0
  }

  /** The position of the entry's bit, counted from 1. */
  getAttrPos(): number {
    return Math.log2(this._value) + 1
  }

  static getEnumList(): BaseConstant[] {
    return Object.values(this).filter((member) => member instanceof BaseConstant && member.name() !== '')
  }

  static getEnumMap(): Map<string, BaseConstant> {
    return new Map(this.getEnumList().map((entry) => [entry.name(), entry]))
  }

  static getNameList(): string[] {
    return this.getEnumList().map((entry) => entry.name())
  }

  static getByName(name: string | null | undefined): BaseConstant | null {
    return this.getEnumMap().get(name ?? '') ?? null
  }

  /** The first entry of that value, which may be given as its decimal text. */
  static getByValue(value: AttributeWord): BaseConstant | null {
    return this.getEnumList().find((entry) => String(entry.value()) === String(value)) ?? null
  }

  static getValueByName(name: string | null | undefined): number | null {
    return this.getByName(name)?.value() ?? null
  }

  static getNameByValue(value: AttributeWord): string | null {
    return this.getByValue(value)?.name() ?? null
  }

  static getCnameByName(name: string | null | undefined): string | null {
    return this.getByName(name)?.cname() ?? null
  }

  /** Unlike the other lookups by value, this one does not take a number's text for the number. */
  static getCnameByValue(value: AttributeWord): string | null {
    return (
      this.getEnumList()
        .find((entry) => entry.value() === value)
        ?.cname() ?? null
    )
  }

  /** The labels of all entries that share a bit with the word. */
  static getCnameByBitValue(word: AttributeWord): string {
    const bits = toBits(word)
    return this.getEnumList()
      .filter((entry) => (toBits(entry.value()) & bits) !== 0n)
      .map((entry) => entry.cname())
      .join(',')
  }

  static getSelectOptionsByCnameAndName(): SelectOption[] {
    return this.getEnumList().map((entry) => ({ value: entry.name(), label: entry.cname() }))
  }

  static getSelectOptionsByCnameAndValue(): SelectOption[] {
    return this.getEnumList().map((entry) => ({ value: entry.value(), label: entry.cname() }))
  }

  static getSelectOptionsByCnameAndNameWithAll(option?: SelectOption | ''): SelectOption[] {
    return [option || { label: '全部', value: '' }, ...this.getSelectOptionsByCnameAndName()]
  }

  static getSelectOptionsByCnameAndValueWithAll(option?: SelectOption | ''): SelectOption[] {
    return [option || { label: '全部', value: '' }, ...this.getSelectOptionsByCnameAndValue()]
  }
}
