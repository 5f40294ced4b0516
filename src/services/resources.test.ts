// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { Dates } from '@/utils/Dates'
import { File } from '@/utils/File'
import type { Repository, RepositoryTag } from './resourceRecords'
import { ResourceService } from './ResourceService'
import { fakeGateway } from './testing'

/**
 * Checks how records of the media library are made ready for display and which owner the library
 * is asked for. The date and file helpers are the real ones, so durations and file endings are
 * judged as in use, while the gateway is a fake that records requests. The first two tables go
 * through the static filters, and the last test follows the requests of the service itself.
 */
const gateway = fakeGateway({ dates: new Dates(), file: new File() })
const { ossOriginUrl, ossUrl, defaultVideoCover, defaultAudioCover } = new ResourceService().config.url

const decorated = (record: object) => {
  // filterData changes the record it is given, so it gets a copy and the table's rows stay as
  // written.
  const copy = { ...record } as Repository
  ResourceService.filterData(copy)
  return copy
}

// In the film's case the cover keeps the origin address although outResource is rewritten, because
// the cover is built before the address is replaced. The missing duration becomes 16 seconds,
// shown as "0:16".
it.each([
  [
    'a film shows its first frame',
    { type: 3, outResource: `${ossOriginUrl}a.mp4` },
    {
      outResource: `${ossUrl}a.mp4`,
      picUrl: `${ossOriginUrl}a.mp4?x-oss-process=video/snapshot,t_0,f_jpg,m_fast`,
      ext: { duration: 16, durationView: '0:16' },
    },
  ],
  [
    'or the cover that the phone has kept',
    { type: '3', etag: 'known', outResource: 'a.mov' },
    { picUrl: 'kept' },
  ],
  ['or the usual one', { type: 3, etag: 'other', outResource: 'a.mov' }, { picUrl: defaultVideoCover }],
  ['a sound has a cover', { type: 2 }, { picUrl: defaultAudioCover, ext: { durationView: '0:10' } }],
  [
    'a picture shows itself',
    { type: 1, outResource: 'a.jpg', ext: '{"cover":""}', tag: '会议,新品' },
    { picUrl: 'a.jpg', tags: ['会议', '新品'], sceneTags: [], checked: false },
  ],
  [
    'broken further data counts as none',
    { type: 1, outResource: 'a.jpg', ext: '{' },
    { picUrl: 'a.jpg', ext: {} },
  ],
])('%s', async (_case, record, expected) => {
  // Only the record with the etag "known" finds this cover. The one with "other" falls back to the
  // usual picture.
  await gateway.context.set('videoCover:known', 'kept')
  expect(decorated(record)).toMatchObject(expected)
})

it.each([
  [
    'a moment',
    { type: 8, repositoryNum: 0, ext: '{"queryIns":{"result":{"total":7}}}' },
    { repositoryNum: 7 },
  ],
  ['a moment without a count', { type: 8, repositoryNum: 0 }, { repositoryNum: 0, ext: {} }],
  ['a film as the cover', { type: 4, cover: 'a.MOV' }, { cover: defaultVideoCover }],
])('decorates %s', (_case, tag, expected) => {
  // The number beside the lists shows that values which are not arrays are passed over.
  const answer = { TAGS: [{ ...tag } as unknown as RepositoryTag], NONE: [], total: 3 }
  ResourceService.filterAggData(answer)
  expect(answer.TAGS[0]).toMatchObject(expected)
})

it('asks for the library of the current group, or for the own one', async () => {
  const service = () => new ResourceService()
  const ask = async (work: () => Promise<unknown>) => {
    await work()
    // Gives the parameters of the first request since the record was last read.
    return gateway.sent()[0][1]
  }
  const user = { uid: 7, name: '陈' }
  gateway.context.user(user as never)
  gateway.context.setCurrentGroup({ id: 3, type: 2, ownerId: 7 } as never)
  // Empties the record, so that the first entry below is the request being tested.
  gateway.sent()
  gateway.answer({
    success: true,
    datalist: [
      { time: '2026-05-02', repositoryDOList: [] },
      { time: '2026-05-01', repositoryDOList: [{ id: 1, type: 1 }] },
    ],
  })
  const buckets = await service().getRepositoryListByTime('DAY', 'asc', true, 0, 9)
  // The day without pictures is dropped, and the picture of the other day has been through
  // filterData, as its checked flag shows.
  expect(buckets).toMatchObject([{ time: '2026-05-01', repositoryDOList: [{ checked: false }] }])
  // The group has type 2, so the user's own library is asked for. The lower bound of 0 does not
  // appear in the query, while the upper bound of 9 does.
  expect(gateway.sent()[0][1].repositoryQuery).toEqual({
    ...{ ownerUid: 7, ownerType: 1, types: [1, 3], currentPage: 1, pageSize: 20 },
    ...{ nativeDateMax: 9, orderBy: 'native_date desc' },
  })

  // With a group of type 1 the requests carry the group's id instead of the user's.
  gateway.context.setCurrentGroup({ id: 4, type: 1, ownerId: 8 } as never)
  gateway.sent()
  gateway.answer({ success: true, data: {} })
  expect(await ask(() => service().search({ tagName: '山' }))).toMatchObject({
    query: { tagName: '山', ownerGid: 4, orderBy: 'nativeDate desc' },
  })
  // A page size of 0 must be sent as 0 and not be replaced by the default of 20.
  expect(await ask(() => service().aggTagsByQuery(['CUSTOM'], 1, 0))).toMatchObject({
    aggTypes: ['CUSTOM'],
    repositoryQuery: { ownerGid: 4, pageSize: 0 },
  })
  // The tags are asked for under the group's owner, 8, not under the signed-in user, 7.
  expect(await ask(() => service().getResourceTagList())).toMatchObject({ query: { ownerUid: 8, type: 8 } })
  // The two days are given with the later one first, and the query must still have the earlier one
  // as its minimum.
  expect(await ask(() => service().getResourceList({}, null, '2026-05-09,2026-05-01'))).toMatchObject({
    query: { nativeDateMin: '2026-05-01', nativeDateMax: '2026-05-09' },
  })
})
