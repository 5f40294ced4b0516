/**
 * Composes the demo tunes from short descriptions and renders them as 16-bit mono WAV files.
 * playTune walks through the chords bar by bar and mixes plucked notes, held chords and drums into
 * one shared array of samples, which wave then scales and packs. Sounds that reach past the end
 * are added at the beginning, so a piece loops without a gap. Nothing is random, so a tune comes
 * out the same each time.
 */
const rate = 22_050

interface Tune {
  beatsPerMinute: number
  /** In semitones from middle C; each sounds for a bar. */
  chords: number[][]
  /** Which notes of a chord follow each other, eight to a bar of four beats; -1 is a rest. */
  pattern: number[]
  /** How long a note rings, in seconds. */
  ring: number
  /** Held under the notes, from 0 to 1. */
  pad?: number
  /** Beaten on each step: "k" a deep drum, "s" a bright one, "h" a shaker. */
  beat?: string
  /** Notes sound like small bells. */
  isBell?: boolean
}

/**
 * Root, fifth, octave, then third, fifth and octave above it: major(0) is 0, 7, 12, 16, 19, 24.
 * The six notes allow pattern indexes from 0 to 5.
 */
const major = (root: number) => [root, root + 7, root + 12, root + 16, root + 19, root + 24]
/**
 * Differs from major in the third, which lies one semitone lower: 15 instead of 16 above the root.
 */
const minor = (root: number) => [root, root + 7, root + 12, root + 15, root + 19, root + 24]

/**
 * Each index in a pattern must exist in each chord of its tune, or the pitch is undefined and the
 * samples become NaN. Chords written out here have five notes, so their patterns stop at 4.
 */
const tunes: Record<string, Tune> = {
  morning: {
    beatsPerMinute: 84,
    chords: [
      [0, 7, 12, 16, 19],
      [-3, 4, 9, 12, 16],
      [-7, 5, 9, 12, 16],
      [-5, 2, 7, 11, 14],
    ],
    pattern: [0, 2, 3, 4, 3, 2, 1, 2],
    ring: 1.1,
  },
  forest: {
    beatsPerMinute: 66,
    chords: [
      [-3, 4, 9, 14, 16],
      [-7, 0, 9, 12, 16],
      [0, 7, 12, 14, 19],
      [-5, 2, 7, 9, 14],
    ],
    pattern: [0, 1, 2, 4, 3, 1, 2, 3],
    ring: 1.8,
  },
  tango: {
    beatsPerMinute: 116,
    chords: [minor(-3), minor(-3), minor(2), major(-8), minor(-3), minor(2), major(-8), minor(-3)],
    pattern: [0, -1, 4, 3, 4, -1, 5, 3],
    ring: 0.4,
    beat: 'k--hk-s-',
  },
  plaza: {
    beatsPerMinute: 124,
    chords: [major(0), major(5), major(7), major(5), major(0), minor(-3), major(-7), major(-5)],
    pattern: [3, 2, 4, -1, 3, 4, 5, 4],
    ring: 0.5,
    beat: 'khshk-sh',
  },
  salon: {
    beatsPerMinute: 92,
    chords: [major(0), minor(-3), minor(2), major(-5), major(0), major(5), major(-5), major(0)],
    pattern: [0, 3, 4, 1, 3, 4],
    ring: 1.2,
    pad: 0.25,
  },
  voyage: {
    beatsPerMinute: 76,
    chords: [minor(-3), major(-7), major(0), major(-5), minor(-3), major(-7), minor(2), major(-8)],
    pattern: [0, 2, 1, 2, 3, 2, 4, 2],
    ring: 0.8,
    pad: 0.9,
    beat: 'k--kk-s-',
  },
  summit: {
    beatsPerMinute: 62,
    chords: [minor(-8), major(0), major(-5), minor(2), minor(-8), major(-7), major(-5), major(-5)],
    pattern: [0, -1, 3, -1, 4, -1, 5, 4],
    ring: 1.6,
    pad: 1,
    beat: 'k---k-kk',
  },
  sprint: {
    beatsPerMinute: 140,
    chords: [minor(-3), minor(-3), major(-7), major(-5), minor(-3), minor(-3), major(0), major(-5)],
    pattern: [0, 0, 2, 0, 3, 0, 2, 4],
    ring: 0.3,
    pad: 0.3,
    beat: 'khshkhsh',
  },
  jogging: {
    beatsPerMinute: 128,
    chords: [major(0), major(-5), minor(-3), major(-7), major(0), major(-5), major(-7), major(-5)],
    pattern: [2, -1, 3, 4, -1, 3, 2, 4],
    ring: 0.45,
    beat: 'k-s-kks-',
  },
  balloons: {
    beatsPerMinute: 118,
    chords: [major(0), major(5), major(0), major(-5), major(0), major(5), major(-5), major(0)],
    pattern: [2, 4, 3, 4, 5, 4, 3, -1],
    ring: 0.7,
    beat: 'h-h-h-hh',
    isBell: true,
  },
  night: {
    beatsPerMinute: 64,
    chords: [
      [-3, 4, 7, 11, 14],
      [-7, 0, 4, 7, 11],
      [-10, -3, 0, 4, 7],
      [-8, -1, 2, 7, 11],
    ],
    pattern: [0, -1, 2, -1, 4, -1, 3, -1],
    ring: 2,
    pad: 0.8,
  },
  glass: {
    beatsPerMinute: 56,
    chords: [minor(2), major(-2), major(5), minor(-3)],
    pattern: [2, -1, -1, 4, -1, 3, -1, -1],
    ring: 2.4,
    pad: 0.4,
    isBell: true,
  },
  opening: {
    beatsPerMinute: 96,
    chords: [major(-7), major(0)],
    pattern: [2, 3, 4, 5, 4, -1, -1, -1],
    ring: 1.4,
    pad: 0.3,
    isBell: true,
  },
}

export const tuneNames = Object.keys(tunes)

/** Plays a short piece that can be heard in a loop, as a WAV file. */
export function playTune(name: string): Buffer {
  // An unknown name throws here, as there is nothing to take apart.
  const { beatsPerMinute, chords, pattern, ring, pad = 0, beat = '', isBell = false } = tunes[name]
  // Half a beat in samples, rounded because it is used to compute array positions. At 84 beats per
  // minute it is 22050 * 60 / 84 / 2 = 7875.
  const step = Math.round((rate * 60) / beatsPerMinute / 2)
  // The length follows the pattern: eight notes make four beats, the six of "salon" make three.
  const bar = step * pattern.length
  // For "morning" that is 7875 * 8 * 4 = 252000 samples, about 11.4 seconds.
  const samples = new Float32Array(bar * chords.length)
  /** What still sounds at the end goes on at the beginning. */
  const add = (start: number, seconds: number, sound: (time: number) => number) => {
    for (let index = 0; index < rate * seconds; index++) {
      // The first 60 samples, under 3 milliseconds, fade in, since a sudden start would click.
      samples[(start + index) % samples.length] += sound(index / rate) * Math.min(1, index / 60)
    }
  }
  const pluck = (start: number, pitch: number, volume: number) => {
    const speed = 2 * Math.PI * frequencyOf(pitch)
    // The note is cut off after 2.5 times its ring, when the decay below has brought it to
    // exp(-5.5), about 0.4 percent.
    add(start, ring * 2.5, (time) => {
      // A bell sounds an octave higher, with a quickly fading overtone at 5.4 times the speed,
      // which is no whole multiple and so sounds metallic. Other notes have plain second and third
      // harmonics.
      const tone = isBell
        ? Math.sin(speed * 2 * time) + 0.3 * Math.sin(speed * 5.4 * time) * Math.exp(-5 * time)
        : Math.sin(speed * time) +
          0.35 * Math.sin(2 * speed * time) * Math.exp(-4 * time) +
          0.12 * Math.sin(3 * speed * time)
      return volume * tone * Math.exp(-time / (ring / 2.2))
    })
  }
  const hold = (start: number, pitch: number, volume: number) => {
    const speed = 2 * Math.PI * frequencyOf(pitch)
    const length = bar / rate
    // Held 30 percent longer than the bar, so that neighbouring chords overlap.
    add(start, length * 1.3, (time) => {
      // Rises over the first half second and falls over the last 0.6. In "night" a bar lasts 3.75
      // seconds and its chord 4.875, so it starts to fall when the next one has fully risen.
      const swell = Math.min(1, time / 0.5) * Math.min(1, Math.max(0, (length * 1.3 - time) / 0.6))
      // The second tone is 0.4 percent sharp; the two drift against each other and the sound
      // wavers slowly.
      const tone = Math.sin(speed * time) + Math.sin(speed * 1.004 * time) + 0.4 * Math.sin(speed * 2 * time)
      return volume * swell * tone
    })
  }
  chords.forEach((chord, index) => {
    const start = index * bar
    // Each bar opens with its lowest written note an octave down, as a bass.
    pluck(start, chord[0] - 12, 0.2)
    if (pad) for (const pitch of chord.slice(0, 4)) hold(start, pitch - 12, 0.035 * pad)
    pattern.forEach((note, place) => {
      // Places 0 and 4 are a little louder, which marks the first and third beat.
      if (note >= 0) pluck(start + place * step, chord[note], place % 4 ? 0.13 : 0.17)
      // A rest "-", or a tune without a beat, finds no drum here and stays silent.
      const drum = drums[beat[place]]
      if (drum) add(start + place * step, 0.3, drum)
    })
  })
  return wave(samples)
}

/**
 * Twelve semitones double the frequency: 0 gives 261.63 Hz, 12 gives 523.26 and -12 about 130.8.
 */
const frequencyOf = (pitch: number) => 261.63 * 2 ** (pitch / 12)

/** The same hiss each time. */
const hiss = (time: number) => {
  // The fraction of a large, fast changing value looks random, yet depends on the time alone. It
  // is then stretched from 0..1 to -1..1.
  const value = Math.sin(time * 91_337.7) * 43_758.5
  return (value - Math.floor(value)) * 2 - 1
}

const drums: Record<string, (time: number) => number> = {
  // The pitch drops while it sounds: the phase starts at 46 + 5 * 30 = 196 Hz and settles at 46.
  k: (time) =>
    0.42 * Math.sin(2 * Math.PI * (46 * time + 5 * (1 - Math.exp(-30 * time)))) * Math.exp(-11 * time),
  s: (time) => 0.13 * (hiss(time) + Math.sin(2 * Math.PI * 190 * time)) * Math.exp(-19 * time),
  h: (time) => 0.05 * hiss(time) * Math.exp(-45 * time),
}

/**
 * Puts the 44 bytes of a WAV header before the samples, each of which takes two bytes.
 */
function wave(samples: Float32Array): Buffer {
  const file = Buffer.alloc(44 + samples.length * 2)
  file.write('RIFF', 0)
  // The size in the header leaves out the first eight bytes of the file.
  file.writeUInt32LE(file.length - 8, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(rate, 24)
  file.writeUInt32LE(rate * 2, 28)
  file.writeUInt16LE(2, 32)
  file.writeUInt16LE(16, 34)
  file.write('data', 36)
  file.writeUInt32LE(samples.length * 2, 40)
  // Starting at 0.8 keeps a quiet piece quiet: a peak of 0.4 ends at 14500, while a peak of 1.6 is
  // brought down to 29000.
  const loudest = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0.8)
  samples.forEach((sample, index) => {
    // 29000 stays below 32767, beyond which writeInt16LE would throw.
    file.writeInt16LE(Math.round((sample / loudest) * 29_000), 44 + index * 2)
  })
  return file
}
