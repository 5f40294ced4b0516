/**
 * Draws simple faces as SVG from a flag and a number, without chance, so the same arguments give
 * the same text. `drawPerson` uses remainders of the number to choose skin, hair, clothes and
 * glasses, and `drawPortrait` sets the result on a coloured ground. The lists differ in length, so
 * the choices drift apart: a person comes back after 24 numbers, a portrait after 168.
 */
const skins = ['#f6d3b8', '#eec3a2', '#f9dcc6']
const hairs = ['#2f2622', '#4a3428', '#1f2430', '#6b4a35']
const grounds = ['#cfe3f5', '#f8dccb', '#d5e8da', '#e4dcf3', '#fbe9c3', '#d3e6e8', '#f6d5d8']
const clothes = ['#4f7394', '#b5673f', '#5f7d63', '#8a70c9', '#c08a3a', '#3d405b', '#a65f5a', '#f4f1de']

/** Hair behind the face, and the part that falls over the forehead. */
const women = [
  [
    'M58 118Q50 56 120 50Q190 56 182 118V176Q180 190 166 188H74Q60 190 58 176Z',
    'M72 112Q70 66 120 62Q170 66 168 112Q150 104 138 82Q112 106 72 112Z',
  ],
  [
    'M62 120Q54 54 120 50Q186 54 178 120Q180 146 164 148H76Q60 146 62 120Z',
    'M70 108Q76 62 120 62Q164 62 170 108Q148 98 120 98Q92 98 70 108Z',
  ],
  [
    'M96 44A24 22 0 1 1 144 44A24 22 0 1 1 96 44ZM64 116Q60 58 120 54Q180 58 176 116Z',
    'M72 108Q72 64 120 62Q168 64 168 108Q160 84 120 80Q80 84 72 108Z',
  ],
]
const men = [
  [
    'M68 112Q60 54 120 50Q180 54 172 112Z',
    'M72 104Q74 62 122 60Q168 62 168 104Q160 88 150 82Q112 90 84 80Q76 90 72 104Z',
  ],
  [
    'M70 110Q64 56 120 52Q176 56 170 110Z',
    'M72 102Q70 58 126 56Q172 60 168 102Q162 84 146 78Q104 78 82 86Q74 92 72 102Z',
  ],
  ['M70 108Q66 60 120 56Q174 60 170 108Z', 'M74 98Q76 64 120 62Q164 64 166 98Q150 78 120 78Q90 78 74 98Z'],
]

/** A friendly face; every number gives another one. */
export function drawPortrait(isWoman: boolean, number: number): string {
  // Woman 3 gives (6 + 1) % 7 = 0 and man 3 gives 6, so the two of one number differ in ground.
  const ground = grounds[(number * 2 + Number(isWoman)) % grounds.length]
  return `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="240" viewBox="0 0 240 240">
    <rect width="240" height="240" fill="${ground}"/>${drawPerson(isWoman, number)}</svg>`
}

/** Where the face lies among the 240 × 240 of a person. */
export const faceBox = { left: 62, top: 48, width: 116, height: 124 }

/** Head and shoulders, without a ground. */
export function drawPerson(isWoman: boolean, number: number): string {
  // `step` is how many numbers in a row keep the same choice: number 5 takes skin 2 and hair 1.
  // Needs whole numbers from 0 up, since a negative index finds nothing.
  const pick = <T>(list: T[], step: number) => list[Math.floor(number / step) % list.length]
  // Three shares no factor with the eight clothes, so eight numbers in a row wear eight colours.
  const [skin, hair, cloth] = [pick(skins, 2), pick(hairs, 1), clothes[(number * 3) % clothes.length]]
  const [behind, front] = pick(isWoman ? women : men, 1)
  const hasGlasses = number % 4 === 2
  // Painted from back to front: the front hair has to follow the face it covers, and the glasses
  // the eyes.
  return `<path d="${behind}" fill="${hair}"/>
    <path d="M102 150H138V186H102Z" fill="${skin}"/><path d="M102 158Q120 176 138 158V168Q120 182 102 168Z" fill="#000" opacity="0.08"/>
    <path d="M30 244Q34 190 88 180L102 174Q120 196 138 174L152 180Q206 190 210 244Z" fill="${cloth}"/>
    <path d="M102 174Q120 196 138 174L146 178Q120 210 94 178Z" fill="#fff" opacity="0.55"/>
    <ellipse cx="72" cy="118" rx="8" ry="11" fill="${skin}"/><ellipse cx="168" cy="118" rx="8" ry="11" fill="${skin}"/>
    <path d="M72 106Q72 66 120 66T168 106Q168 166 120 168Q72 166 72 106Z" fill="${skin}"/>
    <path d="${front}" fill="${hair}"/>
    <g fill="#2f2622"><circle cx="101" cy="120" r="4.2"/><circle cx="139" cy="120" r="4.2"/></g>
    <g fill="#ef8f7a" opacity="0.35"><circle cx="89" cy="134" r="8"/><circle cx="151" cy="134" r="8"/></g>
    <path d="M106 142Q120 155 134 142" fill="none" stroke="#a8553f" stroke-width="4" stroke-linecap="round"/>
    ${hasGlasses ? '<g fill="none" stroke="#3d405b" stroke-width="3"><circle cx="101" cy="120" r="14"/><circle cx="139" cy="120" r="14"/><path d="M115 118H125"/></g>' : ''}`
}
