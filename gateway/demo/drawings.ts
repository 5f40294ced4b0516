/*
 * Maps the address of each demo picture to a function that draws it, so that loading the module
 * draws nothing and a picture costs work only when its function is called. The keys come from the
 * address functions, which have to get the same names, sizes and numbers wherever a picture is
 * referred to. Art and photos are numbered by their position in libraryThemes and allPhotos, so
 * reordering those lists puts other pictures behind the same addresses.
 */
import {
  artAddress,
  logoAddress,
  photoAddress,
  portraitAddress,
  roomAddress,
  type RoomName,
  tuneCoverAddress,
} from './addresses'
import { allPhotos } from './shoots'
import { drawPhoto } from './photos'
import { artNames, drawArt } from './pictures/art'
import { drawLogo, logoNames } from './pictures/logos'
import { drawPortrait } from './pictures/portraits'
import { drawRoom, type Room, rooms } from './pictures/rooms'
import { drawScene } from './pictures/scenes'
import { type PictureSize, pictureSizes, type RoomSize, roomSizes } from './pictures/sizes'
import { tuneCovers } from './pictures/tuneCovers'
import { libraryThemes } from './themes/themes'

/**
 * Object.entries widens keys to string; the cast keeps their literal type, which the address
 * functions need.
 */
const entries = <K extends string, V>(record: Record<K, V>) => Object.entries(record) as [K, V][]

/** The pictures of the demo data as SVG, by their address. */
export const drawings = new Map<string, () => string>([
  ...entries<RoomName, Room>(rooms).flatMap(([name, room]) =>
    entries<RoomSize, readonly [number, number, number?]>(roomSizes).map(
      ([size, [width, height, floorPart]]) =>
        [roomAddress(name, size), () => drawRoom(room, width, height, floorPart)] as const,
    ),
  ),
  ...libraryThemes.flatMap(({ palette }, theme) =>
    artNames.flatMap((name) =>
      entries<PictureSize, readonly [number, number]>(pictureSizes).map(
        ([size, [width, height]]) =>
          [artAddress(theme, name, size), () => drawArt(name, palette, width, height)] as const,
      ),
    ),
  ),
  ...Array.from({ length: 24 }, (_, index) => {
    // Index 0 to 11 are the women, 12 to 23 the men, each numbered from 0: index 13 is man number
    // 1.
    const [isWoman, number] = [index < 12, index % 12]
    return [portraitAddress(isWoman ? 'woman' : 'man', number), () => drawPortrait(isWoman, number)] as const
  }),
  ...logoNames.map((name) => [logoAddress(name), () => drawLogo(name)] as const),
  ...allPhotos.map((photo, number) => [photoAddress(number), () => drawPhoto(photo, number)] as const),
  ...entries(tuneCovers).map(
    ([name, look]) =>
      [tuneCoverAddress(name), () => drawScene({ ...look, width: 400, height: 400 })] as const,
  ),
])
