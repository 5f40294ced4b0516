import { writeFile } from 'node:fs/promises'
import sharp from 'sharp'
import { playTune, tuneNames } from './music'
import { drawFixedPicture, isFixedPicture } from './pictures/index'
import { drawLogo, logoNames } from './pictures/logos'
import { drawPortrait } from './pictures/portraits'
import { drawScene } from './pictures/scenes'
import { tuneCovers } from './pictures/tuneCovers'
import { drawRoom, type Room, rooms } from './pictures/rooms'

/**
 * The sizes in which the rooms are drawn: for A4 pages, for pages that fill a phone, for parts of a page, and for
 * covers, whose foot lists lay the name over.
 */
const roomSizes = {
  a4: [840, 1188],
  tall: [840, 1494],
  wide: [960, 720],
  cover: [720, 960, 0.34],
} as const

export type RoomName = keyof typeof rooms

/** Where the files of the demo data lie, whatever the gateway's address is. */
export const roomAddress = (name: RoomName, size: keyof typeof roomSizes) => `/oss/rooms/${name}-${size}.jpg`
export const tuneAddress = (name: string) => `/oss/music/${name}.wav`
export const tuneCoverAddress = (name: string) => `/oss/music/${name}.jpg`

export const portraitAddress = (kind: 'woman' | 'man', number: number) =>
  `/oss/portraits/${kind}-${number}.png`

export const logoAddress = (name: string) => `/oss/logos/${name}.png`

/** Most files of the demo data are made when somebody first fetches them, so the first start stays quick. */
const makers = new Map<string, (target: string) => Promise<unknown>>([
  ...Object.entries<Room>(rooms).flatMap(([name, room]) =>
    Object.entries(roomSizes).map(([size, [width, height, floorPart]]) => {
      const draw = (target: string) =>
        sharp(Buffer.from(drawRoom(room, width, height, floorPart)))
          .jpeg({ quality: 88 })
          .toFile(target)
      return [`rooms/${name}-${size}.jpg`, draw] as const
    }),
  ),
  ...Array.from({ length: 24 }, (_, index) => {
    const [isWoman, number] = [index < 12, index % 12]
    const draw = (target: string) => sharp(Buffer.from(drawPortrait(isWoman, number))).toFile(target)
    return [`portraits/${isWoman ? 'woman' : 'man'}-${number}.png`, draw] as const
  }),
  ...logoNames.map((name) => {
    const draw = (target: string) => sharp(Buffer.from(drawLogo(name))).toFile(target)
    return [`logos/${name}.png`, draw] as const
  }),
  ...tuneNames.map(
    (name) => [`music/${name}.wav`, (target: string) => writeFile(target, playTune(name))] as const,
  ),
  ...Object.entries(tuneCovers).map(([name, look]) => {
    const draw = (target: string) =>
      sharp(Buffer.from(drawScene({ ...look, width: 400, height: 400 })))
        .jpeg({ quality: 88 })
        .toFile(target)
    return [`music/${name}.jpg`, draw] as const
  }),
])

export const isDemoFile = (key: string) => makers.has(key) || isFixedPicture(key)

export const makeDemoFile = (key: string, target: string) =>
  makers.get(key)?.(target) ?? drawFixedPicture(key, target)
