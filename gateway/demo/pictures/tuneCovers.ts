import type { Scene } from './scenes'

/** What stands on the cards of the music. */
export const tuneCovers: Record<string, Omit<Scene, 'width' | 'height'>> = {
  tango: { motif: 'ribbons', ground: ['#5b1226', '#2c0a16'], colours: ['#d8314f', '#f2704e'], seed: 3 },
  plaza: { motif: 'confetti', ground: ['#ffb03b', '#ff7a45'], colours: ['#fff3d6', '#d8314f', '#3a7ca5'] },
  forest: { motif: 'leaves', ground: ['#eef4e6', '#d5e4cb'], colours: ['#5f8f63', '#86ad7a', '#3f6b4c'] },
  salon: { motif: 'frame', ground: ['#fbf4ea', '#f0e2cf'], colours: ['#b08a4e', '#8c6a3a'] },
  voyage: {
    motif: 'hills',
    ground: ['#20395f', '#e0987a'],
    colours: ['#ffe2b0', '#66608a', '#4a4a75', '#33375c', '#1f2440'],
    seed: 4,
  },
  summit: {
    motif: 'hills',
    ground: ['#9fc3e0', '#eef3f5'],
    colours: ['#ffffff', '#a9bccd', '#7f98b0', '#566f8c', '#324a66'],
    seed: 9,
  },
  sprint: { motif: 'stripes', ground: ['#ff5a36', '#ff5a36'], colours: ['#e8431f'] },
  jogging: {
    motif: 'tiles',
    ground: ['#eaf7f2', '#eaf7f2'],
    colours: ['#1fa98a', '#ffd23f', '#0c7c8c', '#c8eee0'],
    seed: 7,
  },
  morning: {
    motif: 'glow',
    ground: ['#fff3d9', '#ffe0c2'],
    colours: ['#ffc56e', '#ffd9ec', '#fff0a8'],
    seed: 5,
  },
  balloons: { motif: 'dots', ground: ['#ffdfe8', '#ffdfe8'], colours: ['#ff7fa3'] },
  night: { motif: 'stars', ground: ['#0b1433', '#33457f'], colours: ['#7d8fe0', '#070c20'], seed: 8 },
  glass: {
    motif: 'glow',
    ground: ['#dbe9f2', '#c2d6e6'],
    colours: ['#8fb6d4', '#f0f8ff', '#a7c9c9'],
    seed: 11,
  },
}
