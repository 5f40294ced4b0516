import { writeFile } from 'node:fs/promises'
import sharp from 'sharp'
import { themeCoverAddress, tuneAddress } from './addresses'
import { drawings } from './drawings'
import { playTune, tuneNames } from './music'
import { drawFixedPicture, isFixedPicture } from './pictures/index'
import { drawCover } from './themes/index'
import { libraryThemes } from './themes/themes'

/** What is no drawing, by its address. */
const makers = new Map<string, () => Buffer | Promise<Buffer>>([
  ...libraryThemes.map((_, theme) => [themeCoverAddress(theme), () => drawCover(theme)] as const),
  ...tuneNames.map((name) => [tuneAddress(name), () => playTune(name)] as const),
])

const addressOf = (key: string) => `/oss/${key}`

export const isDemoFile = (key: string) =>
  drawings.has(addressOf(key)) || makers.has(addressOf(key)) || isFixedPicture(key)

/** Most files of the demo data are made when somebody first fetches them, so the first start stays quick. */
export async function makeDemoFile(key: string, target: string) {
  const drawing = drawings.get(addressOf(key))
  const maker = makers.get(addressOf(key))
  if (maker) return writeFile(target, await maker())
  if (!drawing) return drawFixedPicture(key, target)
  const picture = sharp(Buffer.from(drawing()))
  return (key.endsWith('.png') ? picture.png() : picture.jpeg({ quality: 88 })).toFile(target)
}
