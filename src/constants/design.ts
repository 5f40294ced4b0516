import { url } from '@/config/url'
import { filters } from '@/design/filters'

const numbers = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => first + index)

const templateBackground = (number: number) => `${url.ossOriginUrl}cover/template-background-${number}.jpg`

/** What a person may put on a page, in the order in which it is offered. */
export const design = {
  colors: [
    ...['#FFFFFF', '#333333', '#666666', '#7D5430', '#E02D1F', '#7CD196', '#FFC96B'],
    ...['#424B3D', '#6C1817', '#E0BF76', '#BFE2E8', '#F37D67', '#B6B1CF', '#FFD2D2'],
  ],
  filters,
  textures: numbers(6, 23).map(templateBackground),
  backgrounds: [
    ...numbers(1, 5).map(templateBackground),
    ...numbers(1, 25).map((number) => `${url.ossOriginUrl}cover/tp_${String(number).padStart(2, '0')}.png`),
  ],
  /** For the home page of a person or a company. */
  home_bg: numbers(1, 11).map((number) => `${url.ossUrl}common/img/home_0010_${number}.jpg`),
}
