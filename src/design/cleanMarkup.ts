import createPurifier, { type Config, type DOMPurify } from 'dompurify'

const config: Config = {
  // Page videos, and media picked on the phone.
  ALLOWED_URI_REGEXP: /^(?:(?:https?|mailto|tel|video|file|blob):|[^a-z]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i,
  // Photo frames repeat their shapes by it.
  ADD_TAGS: ['use'],
  ADD_ATTR: ['editor', 'webkit-playsinline'],
  FORBID_TAGS: ['style', 'form'],
  // The viewer starts the videos of the page that is shown. A popover would stand over the whole app.
  FORBID_ATTR: ['autoplay', 'popover', 'popovertarget', 'popovertargetaction'],
  RETURN_DOM_FRAGMENT: true,
}

let purifier: DOMPurify | undefined

function getPurifier(): DOMPurify {
  if (purifier) return purifier
  purifier = createPurifier(window)
  purifier.addHook('afterSanitizeAttributes', (element) => {
    if (element.localName === 'use') dropForeignShapes(element)
    if (!element.matches('a, area')) return
    // The address would take the place of the app.
    element.setAttribute('target', '_blank')
    element.setAttribute('rel', 'noopener noreferrer')
  })
  return purifier
}

/** Another file could bring anything along. */
function dropForeignShapes(use: Element): void {
  for (const name of ['href', 'xlink:href']) {
    if (!use.getAttribute(name)?.startsWith('#')) use.removeAttribute(name)
  }
}

/** Markup of unknown origin as elements that run nothing and restyle nothing but themselves. */
export function cleanMarkup(markup: string): DocumentFragment {
  return getPurifier().sanitize(markup, config) as unknown as DocumentFragment
}
