import type { rooms } from './pictures/rooms'
import type { PictureSize, RoomSize } from './pictures/sizes'

export type RoomName = keyof typeof rooms

// Where the files of the demo data lie, whatever the gateway's address is.

export const roomAddress = (name: RoomName, size: RoomSize) => `/oss/rooms/${name}-${size}.jpg`

/** A drawing in the colours of a theme of the library. */
export const artAddress = (theme: number, name: string, size: PictureSize) =>
  `/oss/themes/${theme}/${name}-${size}.jpg`

/** The first page of a theme. */
export const themeCoverAddress = (theme: number) => `/oss/themes/${theme}/cover.jpg`

export const tuneAddress = (name: string) => `/oss/music/${name}.wav`
export const tuneCoverAddress = (name: string) => `/oss/music/${name}.jpg`

export const portraitAddress = (kind: 'woman' | 'man', number: number) =>
  `/oss/portraits/${kind}-${number}.png`

export const logoAddress = (name: string) => `/oss/logos/${name}.png`

/** By its place among all photos of the demo data. */
export const photoAddress = (number: number) => `/oss/photos/${number}.jpg`
