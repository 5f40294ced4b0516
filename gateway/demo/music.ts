const rate = 22_050

interface Tune {
  beatsPerMinute: number
  /** In semitones from middle C; each sounds for a bar of eight notes. */
  chords: number[][]
  /** Which notes of a chord follow each other. */
  pattern: number[]
  /** How long a note rings, in seconds. */
  ring: number
}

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
}

export const tuneNames = Object.keys(tunes)

/** A quiet tune on a plucked instrument that can be played in a loop, as a WAV file. */
export function playTune(name: string): Buffer {
  const { beatsPerMinute, chords, pattern, ring } = tunes[name]
  const step = Math.round((rate * 60) / beatsPerMinute / 2)
  const samples = new Float32Array(step * pattern.length * chords.length)
  const pluck = (start: number, pitch: number, volume: number) => {
    const frequency = 261.63 * 2 ** (pitch / 12)
    for (let index = 0; index < rate * ring * 2.5; index++) {
      const time = index / rate
      const angle = 2 * Math.PI * frequency * time
      const tone =
        Math.sin(angle) + 0.35 * Math.sin(2 * angle) * Math.exp(-4 * time) + 0.12 * Math.sin(3 * angle)
      // What still rings at the end goes on at the beginning.
      samples[(start + index) % samples.length] +=
        volume * tone * Math.exp(-time / (ring / 2.2)) * Math.min(1, index / 60)
    }
  }
  chords.forEach((chord, bar) => {
    pluck(bar * pattern.length * step, chord[0] - 12, 0.2)
    pattern.forEach((note, index) => {
      pluck((bar * pattern.length + index) * step, chord[note], index % 4 ? 0.13 : 0.17)
    })
  })
  return wave(samples)
}

function wave(samples: Float32Array): Buffer {
  const file = Buffer.alloc(44 + samples.length * 2)
  file.write('RIFF', 0)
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
  samples.forEach((sample, index) => {
    file.writeInt16LE(Math.round(Math.max(-1, Math.min(1, sample)) * 32_767), 44 + index * 2)
  })
  return file
}
