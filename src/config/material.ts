/** Default covers. A material without one of its own shows the entry at its id modulo 10. */
const face = Array.from({ length: 10 }, (_, index) => `${index + 1}.jpg`)

export const material = { face }
