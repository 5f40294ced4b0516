// @vitest-environment happy-dom
import { beforeEach, describe, expect, it } from 'vitest'
import { registries } from '@/framework/registries'
import { snap } from './DesignSdk'
import { Parser } from './Parser'
import { Render } from './Render'
import type { RenderComponentStruct } from './struct'

/**
 * Neither place is a multiple of 8, so a snapped result differs from the start. Tests that move a
 * box must copy this, since moving writes into the frame.
 */
const frame = { top: 10, left: 2, width: 100, height: 50 }
const canvas = () => document.body.appendChild(document.createElement('div'))
/**
 * The only component is the last child of the canvas, so this answers its box.
 */
const draw = (component: RenderComponentStruct) =>
  new Render().init(canvas()).load({ components: [component] }).lastElementChild as HTMLElement

/**
 * A plain event with `touches` added is enough, because the handlers read nothing else of a touch.
 * It must be cancelable, or `defaultPrevented` would stay false.
 */
function touch(element: HTMLElement, type: string, clientX: number, clientY: number): Event {
  const event = Object.assign(new Event(type, { bubbles: true, cancelable: true }), {
    touches: [{ clientX, clientY }],
  })
  element.dispatchEvent(event)
  return event
}

// Some code under test searches the whole document, so nothing of an earlier test may remain.
beforeEach(() => document.body.replaceChildren())

// Half a step goes up, as 4 and 12 show, while negative values go towards 0. `toBe` tells 0 from
// -0, so the sign of zero is tested too.
it.each([
  [3, 0],
  [4, 8],
  [11, 8],
  [12, 16],
  [-3, 0],
  [-5, 0],
  [-12, -8],
])('snaps %d to %d', (value, expected) => expect(snap(value)).toBe(expected))

describe('a drawn component', () => {
  // Each case names a part of the component and the styles that must come of it. In the address,
  // the quotes and brackets must come out as escapes, or the CSS value would end too early.
  it.each<[string, Partial<RenderComponentStruct>, Record<string, string>]>([
    ['an empty border', { border: {} }, { borderStyle: 'solid', borderRadius: '0px' }],
    ['corners', { border: { radius: '4 50%' } }, { borderRadius: '4px 50%' }],
    [
      'a turn',
      { transform: { rotate: 30, skew: '10 0.5rad' } },
      { transform: 'rotate(30deg) skew(10deg,0.5rad)' },
    ],
    ['no turn', { transform: { rotate: 0 } }, { transform: '' }],
    [
      'a picture with a hostile address',
      { background: { content: 'a.jpg");x:url("b', clipType: 'cover' } },
      { backgroundSize: 'cover', backgroundImage: 'url(a.jpg%22%29;x:url%28%22b)' },
    ],
  ])('has %s', (_case, part, style) => {
    const box = draw({ frame, ...part })
    // Quotes are taken out, so it does not matter whether the style writes the address with or
    // without them.
    const shown = Object.keys(style).map((name) => [name, box.style[name as 'color'].replaceAll('"', '')])
    expect(Object.fromEntries(shown)).toEqual(style)
  })

  it('follows the finger on the grid, when it may be moved', () => {
    const component: RenderComponentStruct = { frame: { ...frame }, editable: true, movable: true }
    const box = draw(component)
    // The box is not deletable, so the touch is prevented and need not become a tap.
    expect(touch(box, 'touchstart', 50, 50).defaultPrevented).toBe(true)
    // The finger goes 2 to the right and 3.4 down. Left is 2 + 2 = 4, which snaps to 8; top is
    // 13.4, cut to 13, which snaps to 16.
    touch(box, 'touchmove', 52, 53.4)
    expect(component.frame).toMatchObject({ top: 16, left: 8 })
    expect([box.style.top, box.style.left]).toEqual(['16px', '8px'])
    // Movable alone is not enough: the component must be editable as well.
    expect(draw({ frame, movable: true }).hasAttribute('movable')).toBe(false)
  })

  it('grows by steps of the grid, and goes with a tap', () => {
    const designer = {
      touchstart: 'component.designer.startResizeComponent',
      touchmove: 'component.designer.resizingComponent',
    }
    const box = draw({ frame, editable: true, deletable: true, event: { designer } })
    touch(box, 'touchstart', 0, 0)
    // A change of 3 snaps to 0 and one of 5 to 8, so the width stays 100 and the height becomes
    // 58.
    touch(box, 'touchmove', 3, 5)
    expect([box.style.width, box.style.height]).toEqual(['100px', '58px'])
    // "tap" is bound as a click, so a click is what deletes.
    box.click()
    expect(box.isConnected).toBe(false)
  })

  it('shows its text as text, and its children within it', () => {
    // The second child has no frame and must leave nothing behind, which is why a single picture
    // is expected.
    const box = draw({
      frame,
      type: 'text',
      event: { render: 'component.render.loadText' },
      data: { text: '<b>1</b>' },
      children: [{ frame, type: 'image' }, { type: 'image' }],
    })
    // Had the text been read as markup, only "1" would be left here.
    expect(box.querySelector('.text')!.textContent).toBe('<b>1</b>')
    expect(box.querySelectorAll('.component img')).toHaveLength(1)
  })
})

describe('the parser', () => {
  function page(markup: string): HTMLElement {
    const element = canvas()
    element.innerHTML = markup
    return element
  }

  it('makes a copy for readers, and lists what is bound into the page', () => {
    // In the resource the video stands before the audio, yet the audio is expected: the parser
    // tries the kinds in its own order, not in that of the page.
    const element = page(
      `<div sys-bind="item" hash="a" item-id="7"><i bind="title" contenteditable>Sofa</i><img bind="image" src="s.jpg">
      <a bind-href="/x?y=1">1</a><a bind-href="javascript:alert(1)">2</a><b oper>x</b></div>
      <p class="text editor-active" template="1">t</p>
      <div sys-bind="resource" hash="b"><i bind="id">9</i><video bind="video" src="v"></video><audio bind="audio" src="m"></audio></div>`,
    )
    const before = element.innerHTML
    const [copy, items] = new Parser().boxUp(element)
    expect(element.innerHTML).toBe(before)
    expect(
      copy.querySelector('[oper], [template], [contenteditable], .editor-active, [bind-href]'),
    ).toBeNull()
    // The second link loses its address and gets no `href`, since its protocol is neither http nor
    // https.
    expect([...copy.querySelectorAll('a')].map((link) => link.getAttribute('href'))).toEqual(['/x?y=1', null])
    // Cards come first, then resources, then single elements in page order. The card's picture
    // appears twice, in the card and alone. The lengths must match too, so the title and the id
    // may add no items of their own.
    expect(items).toMatchObject([
      { code: 'a', resType: 1, type: 'item', content: { id: '7', title: 'Sofa', image: 's.jpg' } },
      { code: 'b', resType: 2, resCode: '9', type: 'audio', content: { src: 'm' } },
      { resType: 0, type: 'image', content: { src: 's.jpg' } },
      { type: 'video', content: {} },
      { type: 'audio', content: {} },
    ])
    expect(new Parser().boxUp('#gone')[1]).toEqual([])
  })

  it('points a card at another item, and its link with it', () => {
    // The user's code goes into the new link twice, as `shop_code` and `puser_id`.
    Object.assign(registries, { context: { userId: () => 5 } })
    const element = page(
      `<div hash="a" item-id="1"><a bind="url" bind-href="/old?content=abc&x=1"></a></div>
      <div hash="b" item-id="7"><a bind="url" bind-href="/old?x=1"></a></div>`,
    )
    const item = { resType: 1, resCode: '7', content: {} }
    // The first card changes from 1 to 7 and its link keeps only `content` from the old query. The
    // second shows 7 already, so its link must stay untouched.
    new Parser().parserItems(element, [
      { ...item, code: 'a' },
      { ...item, code: 'b' },
    ])
    const links = [...element.querySelectorAll('a')].map((link) => link.getAttribute('bind-href'))
    expect(links).toEqual([
      '/mobile/consumer/item/detail?id=7&app_code=1000&type=CATEGORY&content=abc&shop_code=5&puser_id=5',
      '/old?x=1',
    ])
  })
})
