/*
 * Answers the calls on materials: finding, listing, editing, sharing, deleting, downloading and
 * uploading videos. A call names its material by id or by the etag of its file. An id leads to one
 * row, while an etag can match rows in several groups; filesByEtag then puts the meant group
 * first, and the caller of it takes the first row that it has the right for. The list methods
 * differ in what they fix in the search and in the order they pass to listMaterials. Deleting sets
 * a status and removes no row.
 */
import { MaterialConstants } from '@/constants/MaterialConstants'
import type { Call, Methods } from '../calls'
import { Failure } from '../failure'
import { checkSize } from '../files/objectUpload'
import { grantVideo } from '../files/videoService'
import { changeMaterial, readAttribute, readChanges } from '../materials/changes'
import { isDesign } from '../materials/names'
import { checkFilling } from '../library/uploads'
import { isLockedFor, lockedRecord } from '../guests'
import { favour, tellOwner } from '../materials/readers'
import { fileAddress, materialRecord, wholeAnswer } from '../materials/records'
import {
  isDeletable,
  isEditable,
  ownerOf,
  Permission,
  readableMaterial,
  requireRight,
} from '../materials/rights'
import { listMaterials, readSearch } from '../materials/search'
import { materialOfFile } from '../materials/uploads'
import { onlyGiven } from '../params'
import { findGroup } from '../store/groups'
import { markSeen } from '../store/materialRelations'
import {
  countMaterials,
  findByEtag,
  findMaterial,
  findMaterials,
  forgetReaders,
  type MaterialSearch,
  nameReaders,
  type ReadMaterial,
  saveMaterial,
} from '../store/materials'
import { noteOpenedMaterial } from '../store/sessions'
import { findUpload, uploadGroupId } from '../store/uploads'

const { PUBLIC, PROTECTED, AUTHORIZE } = MaterialConstants.Scope
const { DEL } = MaterialConstants.Status
const { VIEW_LIVE } = MaterialConstants.Attribute

export const specimen: Methods = {
  get_by_id: {
    async alsoForGuests(call) {
      const checkUid = call.params.flag('check_user_rel') ? call.uid : undefined
      const material = findMaterial(call.db, call.uid, call.params.integer('id'), checkUid)
      if (!material?.ipermission) return {}
      // A locked reader leaves here, before the material is marked as seen or noted in the
      // session.
      if (isLockedFor(call, material)) return { data: lockedRecord(material, call.origin) }
      markSeen(call.db, call.uid, material.id)
      // Opening is noted in the session just for those who may edit the content, not for plain
      // readers.
      if (Permission.B_EDIT_CONTENT.isAttrIn(material.ipermission)) {
        noteOpenedMaterial(call.db, call.params.text('session'), material)
      }
      return wholeAnswer(call, material)
    },
  },

  async getByETag(call) {
    const { ownerGid } = ownerOf(call, 'owner_gid')
    const material = await materialOfFile(call, call.params.text('etag'), ownerGid)
    return material ? wholeAnswer(call, material) : {}
  },

  /** Nothing gives a material a second id. */
  get_by_rel_id: () => ({}),

  getList(call) {
    const search = readSearch(call, call.params.record('specimenDO'))
    return { datalist: listMaterials(call, search, call.params, 'edate desc') }
  },

  get_list_by_query(call) {
    const query = call.params.record('query')
    return { datalist: listMaterials(call, readSearch(call, query), query, 'cdate desc') }
  },

  getListByQuery(call) {
    // The uid is set after the query's search, so a query cannot ask for another manager's
    // materials here.
    const search = { ...readSearch(call, call.params.record('query')), managerUid: call.uid }
    return { datalist: listMaterials(call, search, call.params, 'cdate desc') }
  },

  get_owner_list(call) {
    const query = call.params.record('query')
    // These are defaults: they are spread first, and what readSearch returns under the same keys
    // takes precedence, the other way round than in getListByQuery.
    const own = { managerUid: call.params.integer('uid', call.uid), ownerGid: 0 }
    return { datalist: listMaterials(call, { ...own, ...readSearch(call, query) }, query) }
  },

  /** What customers may be given. */
  get_for_consumer(call) {
    const query = call.params.record('query')
    // Managers and scopes come last and replace whatever the query says about them, so no query
    // can widen the list beyond the two scopes.
    const search = {
      ...readSearch(call, query),
      managerUids: call.params.ids('manager_uids'),
      scopes: [PUBLIC.value(), PROTECTED.value()],
    }
    return { datalist: listMaterials(call, search, query, 'id desc') }
  },

  get_authorized_list(call) {
    const query = call.params.record('query')
    // Read for the check alone; the value is not used, as readSearch takes the query as a whole.
    query.integer('ownerGid')
    return { datalist: listMaterials(call, readSearch(call, query), query) }
  },

  get_for_discovery(call) {
    const query = call.params.record('query')
    const search = readSearch(call, query)
    // Counted over the search itself, apart from the query that listMaterials gets in addition, so
    // total can be larger than the length of datalist.
    const { total, pv } = countMaterials(call.db, call.uid, search)
    return { datalist: listMaterials(call, search, query, 'id desc'), total, aggsData: { pv } }
  },

  get_aggs(call) {
    const { pv } = countMaterials(call.db, call.uid, readSearch(call, call.params.record('query')))
    return { aggsData: { pv } }
  },

  get_default_live: (call) => defaultLive(call, { managerUid: call.uid, ownerGid: 0 }),

  get_user_default_live: (call) => defaultLive(call, ownerOf(call, 'owner_gid')),

  edit(call) {
    const material = editableMaterial(call)
    changeMaterial(call.db, material, readChanges(call.params.record('request'), call.origin))
    return { data: material.id }
  },

  async update(call) {
    // Read before the file is looked up, so that changes which cannot be read fail before anything
    // is awaited.
    const changes = readChanges(call.params.record('specimen'), call.origin)
    const material = await uploadedMaterial(call)
    changeMaterial(call.db, material, changes)
    return { data: material.id }
  },

  reset_attribute(call) {
    const attribute = readAttribute(call.params)
    changeMaterial(call.db, editableMaterial(call), onlyGiven({ attribute }))
    return { data: true }
  },

  edit_scope(call) {
    const request = call.params.record('request')
    const scope = request.integer('scope')
    if (!MaterialConstants.Scope.getByValue(scope)) throw request.broken('scope')
    const attribute = readAttribute(request)
    // Both lists may be missing and are empty then, so the scope AUTHORIZE without them names
    // nobody.
    const readers = { uids: request.ids('authUids', []), departmentIds: request.ids('authRoleids', []) }
    const material = findMaterial(call.db, call.uid, request.integer('id'))
    const { id } = requireRight(material, Permission.B_EDIT_SCOPE)

    // Scope and named readers change together or not at all; otherwise a failure between the two
    // could leave an old list of readers under a new scope.
    call.db.transaction(() => {
      saveMaterial(call.db, id, onlyGiven({ scope, attribute }))
      // Any other scope drops the names. Going from AUTHORIZE to PUBLIC and back without authUids
      // therefore does not bring the earlier readers back.
      if (scope === AUTHORIZE.value()) nameReaders(call.db, id, readers)
      else forgetReaders(call.db, id)
    })()
    return { data: true }
  },

  delete_by_id(call) {
    const material = findMaterial(call.db, call.uid, call.params.integer('id'))
    // An unknown id and a material deleted before both answer true without a check of rights, so a
    // repeated call does not fail.
    if (material && material.status !== DEL.value()) remove(call, material)
    return { data: true }
  },

  delete(call) {
    const found = filesByEtag(call)
    // Prefers a row that the caller may delete. If there is none, the first one goes to remove all
    // the same, whose check then refuses the call.
    if (found.length) remove(call, found.find(isDeletable) ?? found[0])
    return { data: true }
  },

  download: (call) => download(call, findByEtag(call.db, call.uid, call.params.text('etag'))[0]),

  get_download_url: (call) => download(call, readableMaterial(call, call.params.integer('id'))),

  /** The file has come through the object store already. */
  async upload(call) {
    // The material itself is not needed here; the call waits for it to be found and fails if there
    // is none that the caller may edit.
    await uploadedMaterial(call)
    return { data: true }
  },

  favorite(call) {
    favour(call, readableMaterial(call, call.params.integer('id')))
    return { data: true }
  },

  createUploadVideo({ db, files, params, uid, currentGroup, origin }) {
    const name = params.name('filename')
    const size = params.integer('size')
    if (size <= 0) throw new Failure('视频是空的')
    checkSize(size, files.uploadLimit)

    const groupId = uploadGroupId(db, uid, currentGroup)
    // Before a long film is on its way.
    checkFilling(db, uid, groupId, params.flag('is_for_library'))
    return { data: grantVideo({ uid, groupId, name, size }, origin) }
  },

  getPlayInfo: {
    async alsoForGuests({ db, files, params, origin }) {
      const video = findUpload(db, params.text('videoId'))
      if (!video) throw new Failure('视频不存在', '404')

      const { key, cover, duration, width, height } = video
      const stream = { playURL: `${origin}/oss/${key}`, duration, width, height }
      // Players take the last entry.
      const playlist = key.replace(/\.\w+$/, '.m3u8')
      // The playlist is offered if its file is found, and its own playURL overrides the one from
      // stream. The mp4 entry is there in either case and stays last.
      const playInfoList = [
        ...((await files.find(playlist))
          ? [{ ...stream, format: 'm3u8', playURL: `${origin}/oss/${playlist}` }]
          : []),
        { ...stream, format: 'mp4' },
      ]
      const coverURL = `${origin}/oss/${cover ?? 'common/img/video_cover.jpg'}`
      return { data: { playInfoList, videoBase: { coverURL } } }
    },
  },

  /** Whoever knows a video's id may play it. */
  getPlayAuth({ db, params }) {
    const video = findUpload(db, params.text('videoId'))
    if (!video) throw new Failure('视频不存在', '404')
    return { data: video.etag }
  },
}

const editableMaterial = (call: Call) =>
  requireRight(findMaterial(call.db, call.uid, call.params.integer('id')), Permission.B_EDIT_CONTENT)

/** The oldest one: nothing sets another. */
function defaultLive(call: Call, owner: MaterialSearch) {
  const search = { ...owner, attributes: [VIEW_LIVE.value()] }
  // Ordering by id with a limit of 1 gives the lowest id among the owner's live materials, and
  // none at all leads to an empty answer.
  const [live] = findMaterials(call.db, call.uid, search, { order: 'id', page: { limit: 1, offset: 0 } })
  return live ? { data: materialRecord(live, call.origin) } : {}
}

function remove({ db }: Call, material: ReadMaterial) {
  // Both ways of deleting end here, so the right is checked in this one place, before the status
  // is written.
  requireRight(material, Permission.B_DEL)
  // The row stays, so that whoever favoured the material learns that it is gone.
  saveMaterial(db, material.id, { status: DEL.value() })
}

function download(call: Call, material?: ReadMaterial) {
  // A look-up by etag can come back empty, which is why the parameter is optional.
  if (!material) throw new Failure('样册不存在或已删除', '404')
  // Designs are fetched to be read, not to be kept.
  if (!isDesign(material.name)) tellOwner(call, material, 'specimen.download', '下载了')
  return { data: fileAddress(material, call.origin) }
}

/** Calls that know a file by its etag alone mean the group that it was uploaded for. */
function groupOfFiles({ db, uid, currentGroup, params }: Call): number {
  // 0 means that there is no group, and the caller then counts as the owner. For any other number
  // the group must exist, as the next line relies on finding it.
  const groupId = uploadGroupId(db, uid, currentGroup)
  const ownerId = groupId ? findGroup(db, groupId)!.ownerId : uid
  // A uid in the call selects by owner. In group 5 owned by user 9, uid 9 or no uid gives 5, and
  // uid 3 gives 0.
  return params.integer('uid', ownerId) === ownerId ? groupId : 0
}

/** Lists show files of all groups, so the ones outside the current group are meant as well, after those inside. */
function filesByEtag(call: Call): ReadMaterial[] {
  const ownerGid = groupOfFiles(call)
  const found = findByEtag(call.db, call.uid, call.params.text('etag'))
  // Rows of the meant group count 1, others 0, and the higher come first. With group 5 the owners
  // 0, 5, 7, 5 become 5, 5, 0, 7: sorting is stable, so the order of findByEtag holds within each
  // part.
  return [...found].sort((a, b) => Number(b.ownerGid === ownerGid) - Number(a.ownerGid === ownerGid))
}

async function uploadedMaterial(call: Call): Promise<ReadMaterial> {
  const inGroup = await materialOfFile(call, call.params.text('etag'), groupOfFiles(call))
  // The row from materialOfFile leads, and the others are read after it has been awaited. It may
  // turn up twice in the list, which does not matter, as a single row is picked.
  const found = [...(inGroup ? [inGroup] : []), ...filesByEtag(call)]
  if (!found.length) throw new Failure('样册不存在或已删除', '404')
  // Takes the first editable row, so a material that the caller may merely read does not stand in
  // the way of one further down. Without any, the first row makes requireRight refuse.
  return requireRight(found.find(isEditable) ?? found[0], Permission.B_EDIT_CONTENT)
}
