import type { ComponentPublicInstance } from 'vue'

/** Makes a film of local files and opens the page that publishes it. Answers whether the person has done so. */
export async function publishFilm(
  { util, askPage }: Pick<ComponentPublicInstance, 'util' | 'askPage'>,
  paths: string[],
): Promise<boolean> {
  const [file] = await util.native.openVideoMaker(paths)
  if (!file) return false
  const result = await askPage('/pages/material/file-edit', { file })
  return result?.id !== undefined
}
