/*
 * Brings the demo data of a data folder up to date. fillDemo first settles the password hash,
 * which also creates the demo row in a new folder, and then runs the steps that this row does not
 * count yet. Some steps build on rows of earlier ones, so the order matters.
 */
import type { Database } from 'better-sqlite3'
import type { FileStore } from '../files/FileStore'
import { digestPassword, hashPassword, isPassword } from '../passwords'
import { addContacts } from './contacts'
import { addConversations } from './conversations'
import { addExhibitors } from './exhibitors'
import { addMusic } from './library'
import { addLogos } from './logos'
import { addMarkets } from './markets'
import { addMaterials } from './materials'
import { addMediaLibraries } from './mediaLibraries'
import { addOrganisation } from './organisation'
import { addPeople } from './people'
import { addPortraits } from './portraits'
import { renewMaterials, renewWaitingNames } from './renewal'
import { addSupport } from './support'
import { addTemplates } from './templates'
import { addThemes } from './themes/index'
import { addViews } from './visits'

export { demoSignIns } from './people'

/** Each runs once per data folder, in this order: add new data as a new step. `password` is the demo accounts' hash. */
const steps: ((db: Database, password: string, files: FileStore) => void)[] = [
  addPeople,
  addOrganisation,
  addContacts,
  addMarkets,
  addMaterials,
  addViews,
  addTemplates,
  addPortraits,
  addLogos,
  addConversations,
  renewMaterials,
  addMusic,
  addThemes,
  addExhibitors,
  addSupport,
  addMediaLibraries,
  renewWaitingNames,
]

export async function fillDemo(db: Database, demoPassword: string, files: FileStore) {
  const password = await demoPasswordHash(db, digestPassword(demoPassword))
  // The rows of the steps and the new count are committed together: if a step throws, both roll
  // back and the next start tries again.
  const runMissingSteps = db.transaction(() => {
    const done = db.prepare('SELECT stepsDone FROM demo').pluck().get() as number
    // With stepsDone at 14, slice(14) runs addSupport, addMediaLibraries and renewWaitingNames. A
    // step inserted further up would shift this count.
    for (const step of steps.slice(done)) step(db, password, files)
    // A higher count from a longer list is kept, so a return to that list does not repeat its
    // steps.
    db.prepare('UPDATE demo SET stepsDone = ?').run(Math.max(done, steps.length))
  })
  // Takes the write lock before stepsDone is read, so two processes that start together cannot run
  // the same step.
  runMissingSteps.immediate()
}

/** All demo accounts share one hash: those that still have it follow when the setting changes. */
async function demoPasswordHash(db: Database, digest: string): Promise<string> {
  const former = db.prepare('SELECT password FROM demo').pluck().get() as string | undefined
  if (former && (await isPassword(digest, former))) return former

  const password = await hashPassword(digest)
  db.transaction(() => {
    if (former) {
      // Accounts with another hash, as after a change of password, are left alone.
      db.prepare('UPDATE accounts SET password = ? WHERE password = ?').run(password, former)
      db.prepare('UPDATE demo SET password = ?').run(password)
    } else {
      // fillDemo reads this row next; 0 makes it run the whole list.
      db.prepare('INSERT INTO demo (stepsDone, password) VALUES (0, ?)').run(password)
    }
  })()
  return password
}
