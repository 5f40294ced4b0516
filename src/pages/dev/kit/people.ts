/**
 * Makes the same sample people for the same indexes and groups them by letter. The letter is found
 * from id - 1, the index from which makePerson took the surname.
 */
export interface Person {
  id: number
  name: string
  mobile: string
  check: boolean
  disabled?: boolean
}

/** Surnames with their index letters. */
const SURNAMES =
  '艾A 白B 陈C 邓D 方F 高G 何H 江J 孔K 林L 马M 倪N 欧O 潘P 秦Q 任R 孙S 唐T 王W 徐X 杨Y 周Z'.split(' ')
const MIDDLE = [...'晓建文雅志思海佳雨立']
const LAST = [...'燕国静明芳宇洁强琳涛']

export function makePerson(index: number): Person {
  const [surname] = SURNAMES[index % SURNAMES.length]
  const middle = MIDDLE[Math.floor(index / 3) % MIDDLE.length]
  // The added tens shift the cycle of ten: index 2 gives 14 % 10 = 4, index 12 gives 85 % 10 = 5.
  const last = LAST[(index * 7 + Math.floor(index / 10)) % LAST.length]
  return {
    id: index + 1,
    name: surname + middle + last,
    mobile: `138${String(10_000_000 + index * 7919).slice(-8)}`,
    check: false,
  }
}

export const makePeople = (count: number) => Array.from({ length: count }, (_, index) => makePerson(index))

/** Under the letters of their surnames. The second person of all can't be checked. */
export function groupPeople(people: Person[]): Record<string, Person[]> {
  const groups: Record<string, Person[]> = {}
  // Laid out first, so that push finds an array for each letter and the groups keep the order of
  // SURNAMES.
  for (const [, letter] of SURNAMES) groups[letter] = []
  for (const person of people) groups[SURNAMES[(person.id - 1) % SURNAMES.length][1]].push(person)
  const filled = Object.fromEntries(Object.entries(groups).filter(([, group]) => group.length > 0))
  // In a list from makePeople this is id 23, as 22 surnames take turns.
  const second = filled.A?.[1]
  if (second) second.disabled = true
  return filled
}
