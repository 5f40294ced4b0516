/** For parts of a page, for A4 pages, and for pages that fill a phone. */
export const pictureSizes = {
  wide: [960, 720],
  square: [720, 720],
  a4: [840, 1188],
  tall: [840, 1494],
} as const

export type PictureSize = keyof typeof pictureSizes

/** Lists lay the name over the foot of a cover, so more floor is seen there. */
export const roomSizes = { ...pictureSizes, cover: [720, 960, 0.34] } as const

export type RoomSize = keyof typeof roomSizes
