/*
 * Serves what goes with a live material: its programme record, its one stage and the materials
 * played on it. The id of the live material is also the id of the programme and of the stage, so
 * all three are checked as one. Reading goes through readableProgramme, changing through
 * editableProgramme, which asks for the right to edit and then makes the same check. Entries are
 * filtered for each reader while the list is built, so the same rows can give two readers lists of
 * different length.
 */
import { MaterialConstants } from '@/constants/MaterialConstants'
import { changedPicture, fullAddress } from '../addresses'
import type { Call, Methods } from '../calls'
import { noRight } from '../failure'
import { isLockedFor, lockedRecord } from '../guests'
import { materialRecord } from '../materials/records'
import { Permission, readableMaterial, requireRight } from '../materials/rights'
import { findMaterial } from '../store/materials'
import {
  addToProgramme,
  findProgrammeMaterial,
  programmeContent,
  type ProgrammeMaterial,
  programmeMaterials,
  removeFromProgramme,
  saveProgramme,
} from '../store/programmes'

const { VIEW_LIVE } = MaterialConstants.Attribute

/** Each programme has one stage, on which everything is played. */
const stageType = 1

/** What a live material plays and shows besides its own pages. */
export const programmes: Methods = {
  get: {
    alsoForGuests(call) {
      call.params.oneOf('type', ['forecast_id'])
      const { id, attribute } = readableMaterial(call, call.params.integer('value'))
      // A readable material that is not live gets an empty answer; a live one that is locked for
      // the caller is refused in the next step.
      if (!VIEW_LIVE.isAttrIn(attribute)) return {}
      readableProgramme(call, id)
      const { banner = '', ...content } = programmeContent(call.db, id)
      // The id follows the spread, so one kept in the content loses: with { id: 1 } stored for
      // material 7 the answer says 7.
      return { data: { ...content, id, banner: fullAddress(banner, call.origin) } }
    },
  },

  edit(call) {
    const id = editableProgramme(call, call.params.integer('id'))
    // The request is read twice, here as a record for its picture and below as text for all the
    // rest. The banner is put in last, so that the value worked out here replaces the one sent.
    const banner = changedPicture(call.params.record('request'), 'banner', call.origin)
    // The whole record comes back, and whatever else it holds is kept.
    saveProgramme(call.db, id, { ...JSON.parse(call.params.text('request')), banner })
    return { data: true }
  },
}

export const programmeStages: Methods = {
  get_list_by_program: {
    alsoForGuests(call) {
      const id = readableProgramme(call, call.params.integer('program_id'))
      return { datalist: [{ id, stageId: id, stageType }] }
    },
  },
}

export const programmeResources: Methods = {
  get_list_by_program: {
    alsoForGuests(call) {
      const id = readableProgramme(call, call.params.integer('program_id'))
      const entries = programmeMaterials(call.db, id)
      // A hidden entry comes as undefined, and flatMap drops it through the empty array without
      // leaving a gap.
      return { datalist: entries.flatMap((entry) => resourceRecord(call, entry) ?? []) }
    },
  },

  create(call) {
    const request = call.params.record('request')
    const id = editableProgramme(call, request.integer('programId'))
    // With programId 7 the stage has to be 7 too; anything else is refused before a row is
    // written.
    if (request.integer('stageId') !== id) throw request.broken('stageId')
    if (request.integer('stageType') !== stageType) throw request.broken('stageType')
    const entry = addToProgramme(call.db, {
      programmeId: id,
      type: request.integer('resType'),
      materialId: readableMaterial(call, request.integer('resId')).id,
    })
    return { data: resourceRecord(call, entry) }
  },

  delete(call) {
    // Ids without an entry fall out here, so deleting the same one twice succeeds both times.
    const entries = call.params.ids('ids').flatMap((id) => findProgrammeMaterial(call.db, id) ?? [])
    // Every programme is checked before the first removal; one entry that the caller may not touch
    // keeps all of them in place.
    for (const { programmeId } of entries) editableProgramme(call, programmeId)
    call.db.transaction(() => {
      for (const { id } of entries) removeFromProgramme(call.db, id)
    })()
    return { data: true }
  },
}

/**
 * Lets through live materials that are not locked for the caller, and gives back the id so that
 * callers can go on with a checked one.
 */
function readableProgramme(call: Call, id: number): number {
  const material = readableMaterial(call, id)
  if (!VIEW_LIVE.isAttrIn(material.attribute) || isLockedFor(call, material)) throw noRight()
  return id
}

/**
 * The right to edit alone is not enough: the material must also be live, or the second check
 * refuses.
 */
function editableProgramme(call: Call, id: number): number {
  requireRight(findMaterial(call.db, call.uid, id), Permission.B_EDIT_CONTENT)
  return readableProgramme(call, id)
}

/** Nothing for a material that is none of the reader's business: the record holds the address of its file. */
function resourceRecord(call: Call, { id, programmeId, type, materialId }: ProgrammeMaterial) {
  const material = findMaterial(call.db, call.uid, materialId)
  if (!material?.ipermission) return undefined
  // A locked reader still gets an entry, but with the reduced record in resInfo.
  const shown = isLockedFor(call, material)
    ? lockedRecord(material, call.origin)
    : materialRecord(material, call.origin)
  return {
    id,
    programId: programmeId,
    stageId: programmeId,
    stageType,
    resType: type,
    resId: materialId,
    resInfo: JSON.stringify(shown),
  }
}
