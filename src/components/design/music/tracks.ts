import type { SystemResource } from '@/services/ResourceService'

/** A piece of music of the platform's library. */
export interface Track extends SystemResource {
  cover?: string
}

export const moods = [
  { id: 10, name: '热情' },
  { id: 11, name: '高雅' },
  { id: 12, name: '史诗' },
  { id: 13, name: '运动' },
  { id: 14, name: '快乐' },
  { id: 15, name: '冷调' },
]

const OTHERS = '其他'

/** Type of the library's music. */
export const AUDIO = 2

export const titleOf = ({ name }: Pick<Track, 'name'>) => name.replaceAll('.mp3', '')

export function toTrack(resource: SystemResource): Track {
  if (!resource.ext?.startsWith('{')) return resource
  try {
    return { ...resource, cover: (JSON.parse(resource.ext) as Partial<Track>).cover }
  } catch {
    return { ...resource, cover: undefined }
  }
}

/** In two rows, which the tracks of a mood fill from the lower one on. */
export function groupByMood(tracks: Track[]): { title: string; rows: Track[][] }[] {
  const moodOf = ({ tag }: Track) => moods.find(({ id }) => id === tag)?.name ?? OTHERS
  return [...moods.map(({ name }) => name), OTHERS].flatMap((title) => {
    const group = tracks.filter((track) => moodOf(track) === title)
    const rows = [1, 0].map((parity) => group.filter((_track, index) => index % 2 === parity))
    return group.length > 0 ? [{ title, rows }] : []
  })
}
