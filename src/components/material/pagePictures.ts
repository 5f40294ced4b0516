import { url } from '@/config/url'
import { A4 } from '@/design/sizes'
import type { Material } from '@/framework/records'

/** The address of the picture of a page of a converted document. The first one has the number 0. */
export const pagePicture = ({ etag }: Partial<Material>, page: number) =>
  `${url.ossUrl}view/${etag}/${page + 1}.png!jpg_1k`

/** Width by height of a page. One whose picture can't be had counts as upright. */
export async function readPageRatio(address: string): Promise<number> {
  const picture = new Image()
  picture.src = address
  return picture.decode().then(
    () => picture.naturalWidth / picture.naturalHeight,
    () => A4.width / A4.height,
  )
}
