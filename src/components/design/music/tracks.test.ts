/*
 * Checks how a cover is read from a resource's text, and how tracks are spread over moods and
 * rows.
 */
import { expect, it } from 'vitest'
import type { SystemResource } from '@/services/ResourceService'
import { groupByMood, titleOf, toTrack } from './tracks'

const resource = (name: string, members: Partial<SystemResource> = {}): SystemResource => ({
  id: 1,
  type: 2,
  name,
  out_resource: name,
  checked: false,
  ...members,
})

it.each([
  ['its cover', '{"cover":"a.jpg"}', 'a.jpg'],
  ['none, when its text is broken', '{"cover', undefined],
  ['none, when its text is something else', 'a.jpg', undefined],
])('a track has %s', (_case, ext, cover) => {
  expect(toTrack(resource('a.mp3', { ext })).cover).toBe(cover)
})

it('orders moods, and leaves what has none for the end', () => {
  const tracks = ['a:11', 'b:', 'c:10', 'd:11', 'e:11', 'f:16'].map((text) => {
    const [name, tag] = text.split(':')
    return resource(name, tag ? { tag: Number(tag) } : {})
  })
  const groups = groupByMood(tracks).map(({ title, rows }) => [
    title,
    ...rows.map((row) => row.map(titleOf).join('')),
  ])
  // The upper row comes first. Of a, d and e with mood 11, places 0 and 2 go to the lower row and
  // place 1 to the upper. No mood has id 16, so f joins b.
  expect(groups).toEqual([
    ['热情', '', 'c'],
    ['高雅', 'd', 'ae'],
    ['其他', 'f', 'b'],
  ])
})
