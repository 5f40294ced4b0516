/** SVG markup as the address of a picture. */
export const toDataUrl = (svg: string) =>
  `data:image/svg+xml,${encodeURIComponent(svg).replaceAll("'", '%27')}`
