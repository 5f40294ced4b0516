import { escapeMarkup } from '../markup'

interface Size {
  width: number
  height: number
}

const round = (length: number) => Math.round(length * 100) / 100

/** A corner of a hexagon that stands on one, around the point (310, 310). */
const corner = (radius: number, index: number) => {
  const angle = (Math.PI / 3) * index
  return [round(310 + radius * Math.sin(angle)), round(310 - radius * Math.cos(angle))] as const
}

const corners = (radius: number) => Array.from({ length: 6 }, (_, index) => corner(radius, index))

const hexagon = '310 0 578.467875 155 578.467875 465 310 620 41.5321248 465 41.5321248 155'

const ring = (radius: number) => `M${corners(radius).join(' L')} Z`

/** A stroke from the inner hexagon towards the outer edge, 4 wide. */
function spoke(index: number): string {
  const [fromX, fromY] = corner(250, index)
  const [toX, toY] = corner(300, index)
  const [acrossX, acrossY] = corner(2, index + 1.5).map((at) => round(at - 310))
  const at = (x: number, y: number, side: number) => [round(x + side * acrossX), round(y + side * acrossY)]
  return `M${[at(fromX, fromY, 1), at(toX, toY, 1), at(toX, toY, -1), at(fromX, fromY, -1)].join(' L')} Z`
}

// The inner ring runs the other way, so that it is cut out.
const innerRing = `M${corners(246).reverse().join(' L')} Z`
const lines = [ring(250), innerRing, ...corners(1).map((_, index) => spoke(index))].join(' ')

/** A picture within a hexagon, as an element of a page. */
export const hexagonFrame = (picture: string) =>
  `<svg class="component" editor="frame" resizable closeable movable width="538px" height="620px" viewBox="0 0 538 620" version="1.1" xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink">
  <defs><mask id="mask-2" fill="white"><polygon id="path-1" points="${hexagon}"/></mask></defs>
  <g stroke="none" fill="none" transform="translate(-106, -300)"><g transform="translate(65, 300)">
    <polygon fill="#000000" points="${hexagon}"/>
    <image class="image" id="位图" width="538" x="9" y="0" mask="url(#mask-2)" xlink:href="${escapeMarkup(picture)}"/>
    <path id="形状结合" fill="#000000" fill-rule="nonzero" mask="url(#mask-2)" d="${lines}"/>
  </g></g>
</svg>`

/** The size at which a picture covers a box. A box without a height is covered in its width. */
export function coverSize(picture: Size, box: Size): Size {
  const height = (picture.height * box.width) / picture.width
  if (!(height < box.height)) return { width: box.width, height }
  return { width: (box.width * box.height) / height, height: box.height }
}
