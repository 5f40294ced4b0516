/*
 * Warns in the console about icon elements without a known glyph, as they are added or their
 * classes change. Each combination of unknown names is told once, because `warned` remembers it.
 */
import { glyphs } from './glyphs'

const warned = new Set<string>()

function check(element: Element): void {
  const names = [...element.classList].filter((name) => name.startsWith('icon-'))
  // One known name is enough, whatever other icon classes stand beside it.
  if (names.some((name) => name in glyphs)) return
  const name = names.join(' ') || '(no name)'
  if (warned.has(name)) return
  warned.add(name)
  console.warn(`icon "${name}" is mapped to no glyph`, element)
}

/** For development: tells of every icon on the screen whose name has no glyph. */
export function watchIcons(): void {
  const icons = '.iconfont, .vy-icon-svg'
  new MutationObserver((changes) => {
    for (const { target, addedNodes } of changes) {
      for (const node of [target, ...addedNodes]) {
        if (!(node instanceof Element)) continue
        if (node.matches(icons)) check(node)
        // Added nodes are reported by their root alone, so their descendants are searched here.
        // Those of the target are not, as they did not change.
        if (node !== target) node.querySelectorAll(icons).forEach(check)
      }
    }
  }).observe(document.body, { childList: true, subtree: true, attributeFilter: ['class'] })
}
