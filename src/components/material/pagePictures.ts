import { url } from '@/config/url'
import { A4 } from '@/design/sizes'
import type { Material } from '@/framework/records'

/** The addresses of the pictures of a converted document's pages, in page order. */
export function pagePictures({ etag, pageTotal = 0 }: Partial<Material>): string[] {
  return Array.from({ length: pageTotal }, (_, page) => `${url.ossUrl}view/${etag}/${page + 1}.png!jpg_1k`)
}

/** Width by height of a page. One whose picture can't be had counts as upright. */
export async function readPageRatio(address: string): Promise<number> {
  const picture = new Image()
  picture.src = address
  return picture.decode().then(
    () => picture.naturalWidth / picture.naturalHeight,
    () => A4.width / A4.height,
  )
}
