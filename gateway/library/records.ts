/*
 * Turns stored media and tags into the records that the library's calls answer. A media record
 * gathers the words of its tags by type. A tag record looks up the newest media under that tag in
 * the same library and borrows its picture. Both build addresses from the caller's origin and a
 * storage key, and both carry their optional details in ext, which is JSON text inside the record.
 */
import { RepositoryTagConstant } from '@/constants/RepositoryTagConstant'
import type { Call } from '../calls'
import type { Face } from '../store/mediaRecords'
import { type NamedMedia, newestOf, type SearchedTag } from '../store/mediaSearch'

const { SCENE, FACE, LOCATION, CUSTOM, MOMENT, CREATOR } = RepositoryTagConstant.Type

const addressOf = (key: string, origin: string) => `${origin}/oss/${key}`

const boundaryOf = ({ left, top, width, height }: Face) => ({ left, top, width, height })

export function mediaRecord(media: NamedMedia, origin: string) {
  const { id, type, etag, key, cover, duration, nativeDate, creatorName, address, tags, faces } = media
  // Tags are pairs of type and word, and this keeps the words of one type in their order. Custom
  // tags "sea" and "sun" become "sea,sun" in tag and two { value } objects in tagList.
  const words = (kind: { value(): number | string }) =>
    tags.filter(([type]) => type === kind.value()).map(([, word]) => word)
  const facesItems = faces.map((face) => ({
    faceAttributes: { faceBoundary: boundaryOf(face) },
    faceConfidence: 1,
    faceQuality: 1,
  }))
  // Spreading null, 0 or undefined adds nothing, so a picture without cover, duration or faces has
  // only its address here.
  const ext = {
    ...(cover && { cover: addressOf(cover, origin) }),
    ...(duration && { duration }),
    address,
    ...(faces.length && { facesItems }),
  }
  return {
    id,
    type,
    etag,
    outResource: addressOf(key, origin),
    nativeDate,
    creatorName,
    ext: JSON.stringify(ext),
    tag: words(CUSTOM).join(),
    sceneTag: words(SCENE).join(),
    faceTag: faces.map(({ name }) => name).join(),
    locationTag: words(LOCATION).join(),
    tagList: words(CUSTOM).map((value) => ({ value })),
    locationTagList: words(LOCATION).map((name) => ({ name })),
  }
}

/** Shown by its newest picture; a face by the part of it in which it is. */
export function tagRecord({ db, origin }: Call, library: number, tag: SearchedTag) {
  const { id, type, value, name, num, cdate, dateMin, dateMax } = tag
  const newest = newestOf(db, { library, id })
  // For a tag of another type this is false, and without a face of that name undefined; either way
  // ext gets no groupCoverFace.
  const face = type === FACE.value() && newest.faces.find((face) => face.name === value)
  const ext = {
    ...(type === MOMENT.value() && {
      queryIns: { query: { nativeDateMin: dateMin, nativeDateMax: dateMax }, result: { total: num } },
    }),
    ...(face && { groupCoverFace: { faceBoundary: boundaryOf(face) } }),
  }
  // A video is shown by its cover; where cover is null, the file itself serves, and cover and
  // outResource are then equal.
  return {
    id,
    type,
    value,
    ...(type === CREATOR.value() && { name }),
    cover: addressOf(newest.cover ?? newest.key, origin),
    repositoryNum: num,
    cdate,
    outResource: addressOf(newest.key, origin),
    ext: JSON.stringify(ext),
  }
}
