/** One page of a material made of pictures and videos. Whatever is no picture counts as a video. */
export interface PageItem {
  type: string
  /** An address, or "video:" with the id of a stored video. */
  url: string
  value?: { thumbnail?: string } & Record<string, unknown>
}

interface Templates {
  image: string
  video: string
}

const FULL_PAGE = { left: 0, top: 0, bottom: 0, right: 0, position: 'absolute' }

/**
 * What would end the address inside `url(…)`, an attribute or the page block around it. That includes
 * the "&" of an entity such as "&quot;", but not the one between two parameters.
 */
const ENDS_ADDRESS = /[\0-\x20\x7f"'()<>\\]|&(?=#|[a-z\d]+;|(quot|lt|gt)(?![a-z\d=]))/gi

const inMarkup = (address: string) =>
  address.replace(
    ENDS_ADDRESS,
    (character) => `%${character.charCodeAt(0).toString(16).toUpperCase().padStart(2, '0')}`,
  )

/** Page blocks, back to back. */
export function pageBlocks(items: PageItem[], templates: Templates): string {
  return items
    .map(({ type, url }) => {
      const page =
        type === 'image'
          ? templates.image.replace('{{image}}', () => inMarkup(url))
          : templates.video.replace('{{video}}', () => inMarkup(url))
      return `<page>${page}</page>`
    })
    .join('')
}

/** An album: every item is a picture that fills its page. */
export function albumText(items: PageItem[]): string {
  return JSON.stringify({
    type: 'image',
    size: '',
    children: items.map(({ url }) => ({
      struct: {
        root: true,
        style: FULL_PAGE,
        type: 'empty',
        children: [
          {
            root: false,
            style: { backgroundSize: 'cover', ...FULL_PAGE },
            type: 'image',
            children: [],
            src: url,
          },
        ],
      },
    })),
  })
}
