const RANDOM_CHARACTERS = 20
const TIME_CHARACTERS = 8

let next = Date.now()

/** Puts the records of one run of the program in order. */
export const nextSequence = () => (next++).toString(36)

/** 28 characters: random ones, with the present time spread among them. */
export function uniqueId(): string {
  const characters = Array.from({ length: RANDOM_CHARACTERS }, () => {
    const value = Math.floor(Math.random() * 36)
    const character = value.toString(36)
    return value % 3 === 0 ? character.toUpperCase() : character
  })
  const time = Date.now().toString(36).slice(0, TIME_CHARACTERS)
  ;[...time].forEach((character, index) => characters.splice(3 * index + 2, 0, character))
  return characters.join('')
}

export const randomHex = (length: number) =>
  Array.from({ length }, () => Math.floor(Math.random() * 16).toString(16)).join('')
