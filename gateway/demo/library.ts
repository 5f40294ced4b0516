/*
 * Registers the demo tunes as audio resources of the platform, each under its title and with the
 * address from which its sound is fetched.
 */
import type { Database } from 'better-sqlite3'
import { addSystemResource, audio } from '../store/systemResources'
import { tuneAddress, tuneCoverAddress } from './addresses'

/** By their mood, as the app numbers it. */
const music: Record<number, Record<string, string>> = {
  10: { tango: '探戈之夜', plaza: '夏日广场' },
  11: { forest: '林间小路', salon: '午后茶点' },
  12: { voyage: '远航', summit: '群山之上' },
  13: { sprint: '最后一百米', jogging: '晨跑' },
  14: { morning: '清晨的窗', balloons: '彩色气球' },
  15: { night: '夜色', glass: '玻璃雨' },
}

/** Fills the platform's library with music. */
export function addMusic(db: Database) {
  const add = (name: string, title: string, more: { tag: number | null; cover: string | null }) =>
    addSystemResource(db, { type: audio, name: `${title}.mp3`, address: tuneAddress(name), ...more })
  // Object.entries turns the numeric moods into strings, so the tag is converted back below.
  for (const [mood, pieces] of Object.entries(music)) {
    for (const [name, title] of Object.entries(pieces)) {
      add(name, title, { tag: Number(mood), cover: tuneCoverAddress(name) })
    }
  }
  // Has neither mood nor cover, which is why both may be null in add.
  add('opening', '片头', { tag: null, cover: null })
}
