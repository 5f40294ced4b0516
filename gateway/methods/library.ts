/*
 * Answers the calls about media libraries: lists, searches, tags, time buckets, known faces and
 * deletion. A handler reads its filters from a nested query record, settles which library the
 * caller may use, and passes both to the store; the rows that come back become records that carry
 * the origin of the call. The searches share readSearch and mediaPage, so dates and page sizes
 * mean the same in each. Rights are checked here, before anything is read from a library or
 * deleted.
 */
import { RepositoryTagConstant } from '@/constants/RepositoryTagConstant'
import type { Call, Methods } from '../calls'
import { Failure, noRight } from '../failure'
import { mediaRecord, tagRecord } from '../library/records'
import { canDelete, canSee, ownLibrary, readableLibrary } from '../library/rights'
import { orderOf, type Page, pageOf } from '../lists'
import { onlyGiven, type Params } from '../params'
import { findAccount } from '../store/accounts'
import { findGroup } from '../store/groups'
import { deleteMedia, findMediaById, libraryOf } from '../store/mediaRecords'
import {
  countMedia,
  findMedia,
  findMediaByDigest,
  findMediaTag,
  findMediaTags,
  findTimeBuckets,
  matchMediaTags,
  type MediaSearch,
} from '../store/mediaSearch'
import { findSystemResources } from '../store/systemResources'
import { findUploadByKey, uploadGroupId } from '../store/uploads'

const { SCENE, FACE, LOCATION, CUSTOM, CREATOR, MOMENT } = RepositoryTagConstant.Type

/** The platform's own media, and what people and groups keep. */
export const library: Methods = {
  // The stored address goes out as outResource and a tag of null is left out. A cover travels
  // inside ext as JSON text, so "a.jpg" becomes {"cover":"a.jpg"}, while a piece without one gets
  // an empty ext.
  getList({ db, params }) {
    const query = params.record('query')
    // Another owner is refused as a broken parameter instead of being answered with an empty list.
    if (query.integer('ownerUid') !== 1000) throw query.broken('ownerUid')
    const search = { type: query.integer('type', undefined), tag: query.integer('tag', undefined) }
    // Without a host, as designs hold them: a chosen piece is known by its address on any port.
    return {
      datalist: findSystemResources(db, search, pageOf(query)).map(
        ({ address, cover, tag, ...resource }) => ({
          ...resource,
          ...(tag !== null && { tag }),
          outResource: address,
          ext: cover ? JSON.stringify({ cover }) : '',
        }),
      ),
    }
  },

  searchList(call) {
    const query = call.params.record('query')
    const readable = readableLibrary(call, query)
    // The tag is looked up in the library that readableLibrary settled on, not in one that the
    // query names by itself.
    const search = { ...readable, ...readSearch(query), ...readTag(call, query, readable.library) }
    return { datalist: listMedia(call, search, query) }
  },

  getDTOById(call) {
    const media = findMediaById(call.db, call.params.integer('id'))
    // A record that is missing and one that the caller may not see give the same 404, so the
    // answer does not tell which ids exist.
    if (!media || !canSee(call, media)) throw new Failure('照片或视频不存在，或已删除', '404')
    const creatorName = findAccount(call.db, media.creator)?.name ?? ''
    return { data: mediaRecord({ ...media, creatorName }, call.origin) }
  },

  update_status: (call) => remove(call, [call.params.integer('id')]),
  update_status_batch: (call) => remove(call, call.params.ids('ids')),
}

export const libraryTags: Methods = {
  /** A call of a group names the group's owner alone. */
  getList(call) {
    const { db, uid, currentGroup, params } = call
    const query = params.record('query')
    // Without a group id the library is the caller's own, and he counts as its owner.
    const groupId = uploadGroupId(db, uid, currentGroup)
    const ownerId = groupId ? findGroup(db, groupId)!.ownerId : uid
    // An ownerUid that is left out defaults to the right owner, so just a differing one is
    // refused.
    if (query.integer('ownerUid', ownerId) !== ownerId) throw noRight()
    const library = libraryOf(groupId, uid)
    const type = query.integer('type', MOMENT.value())
    const tags = findMediaTags(
      db,
      library,
      type,
      pageOf(query),
      orderOf(query, { id: 'mediaTags.id' }, 'id asc'),
    )
    return { datalist: tags.map((tag) => tagRecord(call, library, tag)) }
  },
}

export const libraryAnalysis: Methods = {
  getRepositoryListByTime(call) {
    const { params } = call
    const query = params.record('repositoryQuery')
    const buckets = findTimeBuckets(
      call.db,
      { ...readableLibrary(call, query), ...readSearch(query) },
      {
        unit: params.oneOf('timeType', ['DAY', 'MONTH', 'YEAR']),
        order: params.oneOf('timeOrderType', ['asc', 'desc']),
        isFull: params.flag('fullRepositoryList'),
      },
      mediaPage(query),
    )
    // The day is written in local time from the start of the bucket, whose bounds go along in
    // milliseconds.
    const datalist = buckets.map(({ start, end, records }) => ({
      time: dayOf(start),
      timeStampMin: start,
      timeStampMax: end,
      repositoryDOList: records.map((record) => mediaRecord(record, call.origin)),
    }))
    return { datalist }
  },

  /** Finds people, places, moments, tags and creators by their names. */
  search(call) {
    const query = call.params.record('query')
    const library = ownLibrary(call, query)
    const tags = matchMediaTags(call.db, library, query.text('tagName').trim())
    // The ids of the tags whose names matched go in beside the one tag that readTag may add.
    const search = {
      library,
      ...readSearch(query),
      ...readTag(call, query, library),
      anyTagIds: tags.map(({ id }) => id),
    }
    // Sorts the tags that were matched above by kind, so the four groups need no further query.
    const tagsOf = (kind: typeof SCENE) =>
      tags.filter(({ type }) => type === kind.value()).map((tag) => tagRecord(call, library, tag))
    // The total counts the whole search, whereas the records are one page of it.
    const data = {
      total: countMedia(call.db, search),
      repositorys: listMedia(call, search, query),
      ...(query.flag('isNeedAgg') && {
        locationTags: tagsOf(LOCATION),
        faceTags: tagsOf(FACE),
        sceneTags: tagsOf(SCENE),
        tags: tagsOf(CUSTOM),
      }),
    }
    return { data }
  },

  aggTagsByQuery(call) {
    const query = call.params.record('repositoryQuery')
    const library = ownLibrary(call, query)
    const data: Record<string, object[]> = {}
    // Without aggTypes all kinds are gathered. One unknown name refuses the whole call.
    for (const name of call.params.texts('aggTypes', RepositoryTagConstant.Type.getNameList())) {
      const type = RepositoryTagConstant.Type.getByName(name)
      if (!type) throw call.params.broken('aggTypes')
      const tags = findMediaTags(call.db, library, type.value(), pageOf(query))
      // A kind without tags gets no key in the answer, not an empty list.
      if (tags.length) data[name] = tags.map((tag) => tagRecord(call, library, tag))
    }
    return { data }
  },

  /** Nothing here knows a face. Of a picture with the same bytes as one in a library it is known who is on it. */
  getSimilarFaces(call) {
    const { db, params } = call
    const [, key] = /^oss:\/\/[^/]+\/(.+)$/.exec(params.text('imageUri')) ?? []
    if (!key) throw params.broken('imageUri')
    const upload = findUploadByKey(db, key)
    const known =
      upload && findMediaByDigest(db, upload.etag).find((media) => media.faces.length && canSee(call, media))
    // Without a known picture the list is empty. Otherwise the name is split off each face, and
    // what remains is its boundary.
    const datalist = (known?.faces ?? []).map(({ name, ...faceBoundary }) => ({
      faceAttributes: { faceBoundary },
      similarList: isNamed(name) ? [{ faceName: name }] : [],
    }))
    return { datalist }
  },
}

/**
 * The order decides: readTag takes the first kind for which the query has a text and ignores the
 * others.
 */
const tagFilters = [SCENE, FACE, LOCATION, CUSTOM, MOMENT, CREATOR]

/** What narrows a list down, whoever's it is. */
function readSearch(query: Params): Omit<MediaSearch, 'library'> {
  return onlyGiven({
    type: query.integer('type', undefined),
    from: readDate(query, 'nativeDateMin'),
    until: readDate(query, 'nativeDateMax'),
  })
}

/** The tag to which a list is limited. The library may lack it, and then holds no record with it. */
function readTag({ db }: Call, query: Params, library: number): { tagId?: number } {
  for (const kind of tagFilters) {
    const known = query.text(kind.desc()!, undefined)
    // Leaving tagId out for an unknown tag would lift the limit and list everything, hence an id
    // of -1 that is meant to match nothing.
    if (known !== undefined) return { tagId: findMediaTag(db, { library, type: kind.value(), known }) ?? -1 }
  }
  return {}
}

/** Milliseconds, or a text such as "2026-05-12" in the time of the place. */
function readDate(query: Params, name: string): number | undefined {
  const text = query.text(name, undefined)
  if (text === undefined) return undefined
  // Date.parse takes a bare date as midnight in UTC. With T00:00 added it is local midnight, which
  // for "2026-05-12" in UTC+8 is 16:00 UTC on the 11th.
  const date = /^\d+$/.test(text)
    ? Number(text)
    : Date.parse(/^\d{4}-\d\d-\d\d$/.test(text) ? `${text}T00:00` : text)
  // Catches both the NaN of a text that is no date and digits too large to be exact.
  if (!Number.isSafeInteger(date)) throw query.broken(name)
  return date
}

function dayOf(date: number): string {
  const day = new Date(date)
  const twoDigits = (number: number) => String(number).padStart(2, '0')
  // Months count from zero, so May is 4 and becomes "05". Local time fits what readDate makes of
  // such a day.
  return `${day.getFullYear()}-${twoDigits(day.getMonth() + 1)}-${twoDigits(day.getDate())}`
}

/** Nobody gets a whole library at once. */
function mediaPage(query: Params): Page {
  const page = pageOf(query)
  // SQLite takes a negative limit as no limit, so it is replaced with the first 20 records.
  return page.limit < 0 ? { limit: 20, offset: 0 } : page
}

function listMedia({ db, origin }: Call, search: MediaSearch, query: Params) {
  const order = orderOf(query, { nativeDate: 'nativeDate' }, 'nativeDate desc')
  return findMedia(db, search, mediaPage(query), order).map((media) => mediaRecord(media, origin))
}

/** All of them or none. What is gone already may be deleted again. */
function remove(call: Call, ids: number[]) {
  // Deletion is asked for as a change of status to -1; no other status is accepted here.
  if (call.params.integer('status') !== -1) throw call.params.broken('status')
  // Ids without a record drop out here. Of 5 and 9, with 9 gone, just 5 is checked and deleted;
  // with both gone the call still succeeds.
  const records = ids.flatMap((id) => findMediaById(call.db, id) ?? [])
  // Rights on all records are checked before the first is deleted, so one refusal leaves them all
  // in place.
  if (!records.every((record) => canDelete(call, record))) throw noRight()
  deleteMedia(call.db, records)
  return { data: true }
}

/** The gateway calls a face that nobody has named after its group of pictures. */
const isNamed = (name: string) => !name.startsWith('Group')

/** A second catalogue of themes, which holds none here. */
export const themes: Methods = {
  // Answers without data, while the lists below answer empty ones.
  get_by_id: () => ({}),
  get_theme_list: () => ({ datalist: [] }),
  get_page_list_by_theme_id: () => ({ datalist: [] }),
  get_page_list: () => ({ datalist: [] }),
}
