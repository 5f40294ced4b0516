import type { Params } from './params'

/** Files and pictures of this gateway are kept without its address, which changes with the port and the network. */
export const storedAddress = (address: string, origin: string) =>
  address.startsWith(`${origin}/`) ? address.slice(origin.length) : address

export const fullAddress = (address: string, origin: string) =>
  address.startsWith('/') ? origin + address : address

/** Of a portrait, logo or banner; an empty text clears it. */
export function changedPicture(request: Params, name: string, origin: string): string | undefined {
  const address = request.changedText(name)
  return address && storedAddress(address, origin)
}

/** The picture of a document's first page. */
export const firstPageOf = (etag: string) => `/oss/view/${etag}/1.png`
