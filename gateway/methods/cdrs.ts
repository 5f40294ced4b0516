/*
 * Takes in views of a material and tells who looked at it, resolving each tracked person to an
 * account for name and avatar.
 */
import type { Methods } from '../calls'
import { materialSubject, view } from '../materials/readers'
import { readableMaterial } from '../materials/rights'
import { findAccount } from '../store/accounts'
import { peopleOfTracks } from '../store/tracks'
import { staffMaterial } from './stats'

/** Who looked at a material. */
export const cdrs: Methods = {
  queryViewUser(call) {
    const { id } = staffMaterial(call, 'materialId')
    const people = peopleOfTracks(call.db, {
      bizType: materialSubject,
      bizId: id,
      eventCode: 'specimen.view',
    })
    return {
      datalist: people.map(({ personId, cdate }) => {
        // Counts on an account for every tracked person; a missing one would make the
        // destructuring throw.
        const { name, profile } = findAccount(call.db, personId)!
        return { uid: personId, name, avatar: profile.avatar, cdate }
      }),
    }
  },

  /** No answer has ever been agreed on. */
  query4Stats(call) {
    staffMaterial(call, 'materialId')
    return {}
  },
}

export const viewRecords: Methods = {
  createCdrs(call) {
    // The source has to be APP, yet it is not passed on to view.
    call.params.oneOf('source', ['APP'])
    view(call, readableMaterial(call, call.params.integer('materialId')))
    return { data: true }
  },
}
