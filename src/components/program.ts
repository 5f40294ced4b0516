/** A length of the design, which is 750 wide. */
export const designPixels = (length: number) => `calc(${length}rem / 75)`

/** What the two programs draw differently. */
const looks = {
  main: {
    /** Height of the strip above a header's row; the second one on an iPhone with a notch. */
    statusStrip: ['env(safe-area-inset-top)', 'env(safe-area-inset-top)'],
    /** Height of a gradient header's row; the second one on iOS. */
    tallHeader: [designPixels(200), designPixels(200)],
    timelineDot: 'filled',
    listIconColor: 'var(--color-primary)',
    emptyPicture: '/assets/img/error.png',
    /** Width and height of a material card in design pixels. */
    cards: { standard: [335, 450], block: [335, 450] },
    liveCard: { label: '服务窗', hasViews: false },
    /** The eye stands on a card also without views. */
    hasIdleEye: false,
    /** How long a page of the 3D book takes to turn, and the shade that lies over it. */
    book: { turn: 'var(--duration-slow)', shade: 'none' },
  },
  designer: {
    statusStrip: [designPixels(40), designPixels(80)],
    tallHeader: [designPixels(160), designPixels(200)],
    timelineDot: 'ring',
    listIconColor: 'var(--color-list-icon-designer)',
    emptyPicture: '',
    cards: { standard: [319.2, 451.44], block: [248, 352] },
    liveCard: { label: '直播', hasViews: true },
    hasIdleEye: true,
    book: {
      turn: 'var(--duration-second)',
      shade: 'linear-gradient(to right, transparent 80%, var(--color-pressed))',
    },
  },
}

export type Program = keyof typeof looks

/** The program that runs. */
export let program: Program = 'main'

/** Its values. */
export let look: (typeof looks)[Program] = looks.main

export function chooseProgram(chosen: Program): void {
  program = chosen
  look = looks[chosen]
}
