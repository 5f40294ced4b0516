/*
 * Draws pictures for fixed object-store keys and writes them to disk as PNG or JPEG. While the
 * module loads, lists of looks get sizes and numbered keys and are gathered in one map of scenes;
 * covers, icons and the avatar go as functions into a second map. A caller first asks
 * `isFixedPicture` whether a key belongs to either map, then hands it with a target path to
 * `drawFixedPicture`, which looks among the scenes first. A look's place in its list decides its
 * number, so an insertion in the middle changes the pictures behind the keys that follow.
 */
import sharp from 'sharp'
import { drawScene, type Scene } from './scenes'
import { audioCover, avatar, drawFormatIcon, formats, placeholder, videoCover } from './signs'

/**
 * A scene without its size, so that one look can serve at several sizes; `add` puts the size in.
 */
type Look = Omit<Scene, 'width' | 'height'>

/** Of materials without a cover. */
const faces: Look[] = [
  {
    motif: 'hills',
    ground: ['#fbe3c8', '#f6b99a'],
    colours: ['#fff4df', '#e7a08f', '#c27c86', '#8a5a7c', '#523d63'],
  },
  {
    motif: 'tiles',
    ground: ['#f4ecdf', '#f4ecdf'],
    colours: ['#24435c', '#e4572e', '#f3a712', '#a8c686', '#669bbc'],
  },
  { motif: 'ribbons', ground: ['#e9f3ff', '#bcd8fb'], colours: ['#7cb0fa', '#4f86e0', '#2e5fb8'] },
  {
    motif: 'hills',
    ground: ['#cfe8f3', '#f3f0df'],
    colours: ['#fffdf0', '#a9cfc9', '#74ab9f', '#438376', '#235a52'],
    seed: 4,
  },
  {
    motif: 'glow',
    ground: ['#ffd9c2', '#f7b2b0'],
    colours: ['#ff9f8a', '#ffe3a3', '#e88bb5', '#f6c1d5'],
    seed: 2,
  },
  {
    motif: 'tiles',
    ground: ['#e8f1f2', '#e8f1f2'],
    colours: ['#13505b', '#119da4', '#ffc857', '#c1dbe3', '#f28482'],
    seed: 5,
  },
  { motif: 'stars', ground: ['#0b1433', '#3d4a8a'], colours: ['#8f7bd8', '#070c20'], seed: 3 },
  { motif: 'ribbons', ground: ['#fdf1e3', '#f9d9b9'], colours: ['#f5a96b', '#e97f5a', '#c65a55'], seed: 6 },
  {
    motif: 'glow',
    ground: ['#1a2b4f', '#27406f'],
    colours: ['#3b7dd8', '#21cda3', '#7b5cd6', '#2a5bb8'],
    seed: 8,
  },
  {
    motif: 'tiles',
    ground: ['#f6f1f7', '#f6f1f7'],
    colours: ['#5f4b8b', '#e69a8d', '#f2c6b4', '#8d7fb5', '#f7e1a0'],
    seed: 9,
  },
]

/** Wide ones for the head of a person's or company's home page. */
const homes: Look[] = [
  {
    motif: 'hills',
    ground: ['#bfdcff', '#eef5ff'],
    colours: ['#ffffff', '#b3cdf3', '#8cb2ea', '#6692d8', '#4673b8'],
    seed: 2,
  },
  {
    motif: 'hills',
    ground: ['#fbd9b5', '#f7a98e'],
    colours: ['#fff1d6', '#e58f82', '#b86b7f', '#774f74', '#443657'],
    seed: 7,
  },
  { motif: 'glow', ground: ['#22406f', '#1b2c52'], colours: ['#3f8be0', '#21cda3', '#6f63d8'], seed: 3 },
  { motif: 'ribbons', ground: ['#dff3ec', '#b7e2d3'], colours: ['#6cc5a8', '#3f9f86', '#287866'], seed: 4 },
  { motif: 'stars', ground: ['#0d1a40', '#31478a'], colours: ['#6f86e0', '#091129'], seed: 5 },
  {
    motif: 'hills',
    ground: ['#d8efe3', '#f5f3dc'],
    colours: ['#fffbe2', '#b7d7b5', '#86b88c', '#528f66', '#2c6148'],
    seed: 11,
  },
  { motif: 'ribbons', ground: ['#fdeef0', '#f8cfd6'], colours: ['#f29aa9', '#dd6f8a', '#b34f74'], seed: 8 },
  { motif: 'glow', ground: ['#fde6cf', '#fbc9b0'], colours: ['#ffb199', '#ffe29f', '#f49ab0'], seed: 12 },
  {
    motif: 'tiles',
    ground: ['#eef2f6', '#eef2f6'],
    colours: ['#2f4858', '#33658a', '#86bbd8', '#f6ae2d', '#f26419'],
    seed: 10,
  },
  {
    motif: 'hills',
    ground: ['#dcd9f2', '#f6e7ee'],
    colours: ['#fff7f0', '#c0b6e0', '#9a8fc9', '#7065a6', '#474077'],
    seed: 14,
  },
  { motif: 'ribbons', ground: ['#e7ecf3', '#c6d1e0'], colours: ['#8ea2bf', '#647c9f', '#40587c'], seed: 15 },
]

/** Quiet grounds for designed pages: text has to be readable upon them. */
const grounds: Look[] = [
  { motif: 'leaves', ground: ['#fdfbf6', '#f6f1e6'], colours: ['#a9c4a4', '#6f9a78', '#cdbb8c'] },
  { motif: 'glow', ground: ['#f4f8ff', '#eaf2ff'], colours: ['#cfe2ff', '#e3dcfb', '#d3f3ea'], seed: 2 },
  {
    motif: 'confetti',
    ground: ['#ffffff', '#fff7f2'],
    colours: ['#f6a5a5', '#f9cf7a', '#8fc7f0', '#a5d8a9'],
  },
  { motif: 'ribbons', ground: ['#ffffff', '#f2f7ff'], colours: ['#dbe9ff', '#c3dafc'], seed: 4 },
  { motif: 'leaves', ground: ['#fff8f7', '#fdeceb'], colours: ['#f0b8b5', '#d88f92', '#e7c9a9'], seed: 5 },
]

/**
 * The `surface` looks carry numbers as strings in the second and third place of `colours`, so not
 * every entry there is a colour. The textures follow the five `grounds` in one run of numbers: the
 * first becomes template-background-6 and the eighteenth template-background-23.
 */
const textures: Look[] = [
  { motif: 'surface', ground: ['#f4ecdd', '#ede3d0'], colours: ['#fff8ea', '1', '0.04'] },
  { motif: 'surface', ground: ['#b98a5e', '#a3754a'], colours: ['#e9c091', '5', '0.05'], seed: 2 },
  { motif: 'surface', ground: ['#d9dcde', '#cfd3d6'], colours: ['#ffffff', '1', '0.012'], seed: 3 },
  { motif: 'surface', ground: ['#6f4e37', '#5c3f2c'], colours: ['#a97c58', '6', '0.04'], seed: 4 },
  { motif: 'surface', ground: ['#e8edf2', '#dfe6ec'], colours: ['#ffffff', '1', '0.3'], seed: 5 },
  { motif: 'surface', ground: ['#39424e', '#2c343f'], colours: ['#6d7b8c', '1', '0.08'], seed: 6 },
  { motif: 'dots', ground: ['#eef4fb', '#eef4fb'], colours: ['#bcd2ec'] },
  { motif: 'dots', ground: ['#fdf0ee', '#fdf0ee'], colours: ['#f3c2bb'] },
  { motif: 'grid', ground: ['#fbfaf5', '#fbfaf5'], colours: ['#dcd8c8'] },
  { motif: 'grid', ground: ['#2f4a6d', '#26405f'], colours: ['#46638a'] },
  { motif: 'stripes', ground: ['#fff5f1', '#fff5f1'], colours: ['#fde4da'] },
  { motif: 'stripes', ground: ['#eef7f3', '#eef7f3'], colours: ['#d8ece3'] },
  { motif: 'scales', ground: ['#eaf3f5', '#d8e8ec'], colours: ['#9fc3cd'] },
  { motif: 'scales', ground: ['#a83232', '#8f2626'], colours: ['#c9584f'] },
  { motif: 'diamonds', ground: ['#f7f2ea', '#f7f2ea'], colours: ['#ecdfca', '#f7f2ea'] },
  { motif: 'diamonds', ground: ['#f1eff8', '#f1eff8'], colours: ['#dcd7ee', '#f1eff8'] },
  { motif: 'stripes', ground: ['#3b4252', '#3b4252'], colours: ['#434c5e'] },
  { motif: 'scales', ground: ['#fbf5e6', '#f5ebd0'], colours: ['#dcc48a'] },
]

/** Five kinds of page in five colours: light, lighter, middle, deep and a second colour. */
const tones = [
  ['#f3f8ff', '#ffffff', '#a9c9f5', '#5f93dd', '#f2c879'],
  ['#fff6f3', '#ffffff', '#f5bcab', '#dd7d66', '#8fc3b5'],
  ['#f2faf6', '#ffffff', '#a6d6bf', '#4fa07f', '#eec27c'],
  ['#fdf9ee', '#fffdf8', '#dcc48a', '#b08a3e', '#b7785c'],
  ['#f8f5fd', '#ffffff', '#cbbcec', '#8a70c9', '#f0a9bd'],
]
/**
 * Each tone yields five neighbouring looks, so 25 papers come out tone by tone. Number 7, for
 * instance, is the second look of the second tone: leaves with seed 2. Except for `frame`, a motif
 * gets another seed in each tone. A sixth look per tone would renumber the papers of the later
 * tones.
 */
const papers = tones.flatMap(([light, lighter, middle, deep, second], index): Look[] => [
  { motif: 'frame', ground: [lighter, light], colours: [middle, deep] },
  { motif: 'leaves', ground: [lighter, light], colours: [middle, deep, second], seed: index + 1 },
  { motif: 'confetti', ground: [lighter, light], colours: [middle, second, deep], seed: index + 1 },
  { motif: 'ribbons', ground: [lighter, light], colours: [light, middle], seed: index + 20 },
  { motif: 'glow', ground: [light, lighter], colours: [light, middle, lighter], seed: index + 30 },
])

/** Behind the pages of a live display, which stand out against the dark. */
const stages: Look[] = [
  { motif: 'glow', ground: ['#101a36', '#0a1126'], colours: ['#2f62c9', '#5b46b8'], seed: 1 },
  { motif: 'stars', ground: ['#0a1230', '#27356b'], colours: ['#7a69c9', '#060a1c'], seed: 2 },
  { motif: 'ribbons', ground: ['#10263a', '#0d1d2f'], colours: ['#1f6f7f', '#2a8f8a', '#1a4f6c'], seed: 3 },
  { motif: 'glow', ground: ['#2b1330', '#180b20'], colours: ['#b0417f', '#5c3aa8'], seed: 4 },
  {
    motif: 'hills',
    ground: ['#25305c', '#c77b6c'],
    colours: ['#ffd9a8', '#8d5568', '#5d3f5e', '#392c4b', '#1d1a33'],
    seed: 5,
  },
  { motif: 'ribbons', ground: ['#331a1a', '#231013'], colours: ['#9c3a34', '#c9643f', '#6d2430'], seed: 6 },
  { motif: 'glow', ground: ['#0f2a26', '#081a19'], colours: ['#1f9a7c', '#2c6fa0'], seed: 7 },
  {
    motif: 'hills',
    ground: ['#16243f', '#3d6487'],
    colours: ['#e9f3ff', '#3a5f80', '#2a4a68', '#1c354f', '#0f2236'],
    seed: 8,
  },
]

/**
 * Keyed by the full object key, ending included. The calls of `add` below fill it once; a key set
 * twice would keep the later scene.
 */
const scenes = new Map<string, Scene>()

/**
 * Keys count from 1 while the list counts from 0. Each entry is a copy of the look with the size
 * added, so a look may be registered again under another key.
 */
function add(looks: Look[], width: number, height: number, keyOf: (number: number) => string) {
  looks.forEach((look, index) => scenes.set(keyOf(index + 1), { ...look, width, height }))
}

const twoDigits = (number: number) => String(number).padStart(2, '0')

add(faces, 750, 1000, (number) => `app/material_face/${number}.jpg`)
add(homes, 1125, 844, (number) => `common/img/home_0010_${number}.jpg`)
// Index 7 is the eighth home, so this key gives the same picture as common/img/home_0010_8.jpg.
add([homes[7]], 1125, 844, () => 'background/home_0010_8.jpg')
add([...grounds, ...textures], 840, 1494, (number) => `cover/template-background-${number}.jpg`)
add(papers, 840, 1494, (number) => `cover/tp_${twoDigits(number)}.png`)
// The eight stages take the numbers 07 to 14, because 6 is added to a count that starts at 1.
add(stages, 750, 1624, (number) => `common/img/stage-bg/stage-bg-${twoDigits(number + 6)}.jpg`)
// The `stars` look from `faces` once more, with seed 12 in place of 3 and in another size. It is
// picked by index, so reordering `faces` would put another motif here.
add([{ ...faces[6], seed: 12 }], 1076, 1240, () => 'cover/306876_星空.png')

/**
 * Functions rather than pictures, so a format icon is drawn when its key is asked for and not
 * while the module loads. `as const` keeps each format's entry a pair of key and function, which
 * the Map constructor needs.
 */
const signs = new Map<string, () => Buffer | Promise<Buffer>>([
  ['common/img/video_cover.jpg', () => videoCover],
  ['common/img/audio_cover.jpg', () => audioCover],
  ['app/resource/placeholder.png', () => placeholder],
  ['avatar/default_avatar.png', () => avatar],
  ...formats.map((format) => [`app/format_icon/${format}.png`, () => drawFormatIcon(format)] as const),
])

/** Whether the key is one of the pictures that the app takes for granted in the object store. */
export const isFixedPicture = (key: string) => scenes.has(key) || signs.has(key)

/**
 * Expects a key that `isFixedPicture` accepts. With another key there is no function to call, and
 * the promise rejects before anything is written.
 */
export async function drawFixedPicture(key: string, target: string) {
  const scene = scenes.get(key)
  // Sharp takes a plain string for a file path, so the drawn scene goes in as a Buffer. The await
  // serves signs that are ready as well as those that come as a promise.
  const picture = sharp(scene ? Buffer.from(drawScene(scene)) : await signs.get(key)!())
  // The ending of the key, not that of `target`, picks the format, since a format set explicitly
  // outranks the extension sharp would otherwise go by.
  await (key.endsWith('.png') ? picture.png() : picture.jpeg({ quality: 88 })).toFile(target)
}
