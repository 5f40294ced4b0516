import { url } from '@/config/url'
import type { Material } from '@/framework/records'

/** The addresses of the pictures of a converted document's pages, in page order. */
export function pagePictures({ etag, pageTotal = 0 }: Partial<Material>): string[] {
  return Array.from({ length: pageTotal }, (_, page) => `${url.ossUrl}view/${etag}/${page + 1}.png!jpg_1k`)
}
