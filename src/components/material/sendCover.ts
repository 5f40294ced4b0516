import type { ComponentPublicInstance } from 'vue'

/** Answers where a material's cover lies for everybody. `send` is asked only for one that lies on the phone. */
export async function sendCover(
  { util }: Pick<ComponentPublicInstance, 'util'>,
  cover: string | undefined,
  send: (addresses: string[]) => Promise<string[]>,
  /** A smaller copy will do. */
  isCompressed = false,
): Promise<string | undefined> {
  if (!cover || cover.startsWith('http')) return cover
  const [picture] = isCompressed ? await util.image.zipImage([cover]) : [cover]
  const [address] = await send([util.native.convertLocalPath(picture)])
  return address
}
