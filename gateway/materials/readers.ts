import { shownTitle } from '@/design/title'
import type { Call } from '../calls'
import { sendEvent } from '../events/index'
import { noteActionTags } from '../store/actionTags'
import { splitTags } from '../store/contactTags'
import { addMaterialRelation, favourite, viewed } from '../store/materialRelations'
import type { Material, ReadMaterial } from '../store/materials'
import { addTrack, renewTrack } from '../store/tracks'

/** Of tracks that tell about a material. */
export const materialSubject = 30

/** What a message or track about a material tells of it, also when the reader may no longer see it. */
export const subjectOf = ({ id, name, cover }: Pick<Material, 'id' | 'name' | 'cover'>) => ({
  bizType: materialSubject,
  bizId: id,
  bizName: name,
  bizCover: cover,
})

/** What somebody does with the material of others, its owner gets to know. */
export function tellOwner(call: Call, material: Material, eventCode: string, did: string) {
  if ([material.managerUid, material.creator].includes(call.uid)) return
  const note = eventCode === 'specimen.view' ? renewTrack : addTrack
  note(call.db, {
    uid: material.managerUid,
    groupId: material.ownerGid || null,
    personId: call.uid,
    eventCode,
    content: did + shownTitle(material.name),
    ...subjectOf(material),
  })
}

export function favour(call: Call, material: ReadMaterial) {
  if (!addMaterialRelation(call.db, call.uid, material.id, favourite)) return
  noteActionTags(call.db, call.uid, splitTags(material.tag))
  tellOwner(call, material, 'specimen.favorite', '收藏了')
  if (material.managerUid === call.uid) return
  const content = JSON.stringify({ topic: 'com.tamsel.selvane.specimen.favorite' })
  sendEvent(call.db, material.managerUid, { type: 'push', content })
}

export function view(call: Call, material: ReadMaterial) {
  addMaterialRelation(call.db, call.uid, material.id, viewed)
  noteActionTags(call.db, call.uid, splitTags(material.tag))
  tellOwner(call, material, 'specimen.view', '浏览了')
}
