/*
 * Fills two media libraries with dated photos and a few films, one of the customer and one of the
 * main company. Each photo gets a running number, from which its key and address are derived, and
 * the count goes on from one library to the other so that no key occurs twice. Films are written
 * to the file store at once, while photos are recorded without their bytes. The date helpers work
 * in local time and count back from today.
 */
import { randomBytes } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Database } from 'better-sqlite3'
import { RepositoryTagConstant } from '@/constants/RepositoryTagConstant'
import type { FileStore } from '../files/FileStore'
import { findAccountByMobile } from '../store/accounts'
import { addMedia, addMoment, type MediaTag, picture, video } from '../store/mediaRecords'
import { recordUpload } from '../store/uploads'
import { photoAddress } from './addresses'
import { digestOf } from './keepFile'
import { demoUids, mainCompany } from './people'
import { facesOf, type Photo } from './photos'
import { companyShoots, customerPhotos, type Shoot } from './shoots'

const { SCENE, LOCATION, CUSTOM } = RepositoryTagConstant.Type
const minute = 60 * 1000

/** Photos and films of the company's last three years, and those that the customer took on the last days. */
export function addMediaLibraries(db: Database, _password: string, files: FileStore) {
  // A person's library is the negative uid, a company's the id of its group, which keeps both
  // apart in one field. The photos are dated at noon, one per day, starting with yesterday.
  customerPhotos.forEach((photo, index) => {
    const nativeDate = hourOf(daysAgo(index + 1), 12)
    add(photo, index, { library: -demoUids.customer, creator: demoUids.customer, nativeDate })
  })

  const company = mainCompany(db)
  // The moment spans that day from 9 to 18 o'clock.
  const [first, last] = [9, 18].map((hour) => hourOf(dayOf('May of last year'), hour))
  addMoment(db, company.id, '莫干山民宿落成', first, last)
  let number = customerPhotos.length
  for (const { photos, films = [], ...shoot } of companyShoots) {
    const start = hourOf(dayOf(shoot.daysAgo), 9)
    // A shoot may name its photographer by mobile. Without one, or if no account has it, the demo
    // owner is the creator.
    const creator = shoot.creator ? findAccountByMobile(db, shoot.creator)?.uid : undefined
    const tags = [
      ...shoot.scenes.map((word): MediaTag => [SCENE.value(), word]),
      ...shoot.tags.map((word): MediaTag => [CUSTOM.value(), word]),
      [LOCATION.value(), shoot.place] satisfies MediaTag,
    ]
    photos.forEach((photo, index) => {
      // Photos of a shoot follow each other by 23 minutes: 9:11, 9:34, 9:57.
      const nativeDate = start + (index * 23 + 11) * minute
      // Uses the number before it is raised in the call of add below, so film and photo share it.
      const film = films.includes(index) ? keepFilm(db, files, number) : undefined
      const owner = { library: company.id, creator: creator ?? demoUids.owner, nativeDate }
      add(photo, number++, { ...owner, address: shoot.place, tags, ...film })
    })
  }

  function add(
    photo: Photo,
    number: number,
    media: Pick<Parameters<typeof addMedia>[1], 'library' | 'creator' | 'nativeDate'> &
      Partial<Parameters<typeof addMedia>[1]>,
  ) {
    const key = keyOf(number)
    // The bytes are known once the picture has been drawn.
    const file = { type: picture, etag: digestOf(key), digest: null, key, cover: null, duration: null }
    // The given media come last: for a film its type, etag, key, digest, cover and duration
    // replace those of the picture, while the faces remain those of the photo.
    addMedia(db, { ...file, isMeant: true, faces: facesOf(photo), ...media }, media.nativeDate)
  }
}

const keyOf = (number: number) => photoAddress(number).replace('/oss/', '')

/**
 * setDate accepts zero and negative days and moves into earlier months, so large counts work too.
 */
function daysAgo(count: number): Date {
  const day = new Date()
  day.setDate(day.getDate() - count)
  return day
}

/**
 * A number counts days back; the other value means 12 May of last year, as months count from 0.
 */
const dayOf = (day: Shoot['daysAgo']) =>
  typeof day === 'number' ? daysAgo(day) : new Date(new Date().getFullYear() - 1, 4, 12)

/**
 * Works on a copy, so the given date stays unchanged, and answers milliseconds, as setHours does.
 */
const hourOf = (day: Date, hour: number) => new Date(day).setHours(hour, 0, 0, 0)

/** Its first frame is the photo in whose place it stands. */
function keepFilm(db: Database, files: FileStore, number: number) {
  // The film is the same each time, so a random etag keeps the keys apart.
  const film = readFileSync(join(import.meta.dirname, 'media/workshop.mp4'))
  const etag = randomBytes(16).toString('hex')
  const key = `video/${etag}.mp4`
  files.write(key, film)
  const facts = { etag, key, cover: keyOf(number), duration: 11.4 }
  const owner = { uid: demoUids.owner, groupId: mainCompany(db).id }
  recordUpload(db, { ...owner, ...facts, name: '现场.mp4', size: film.length, width: 540, height: 960 })
  return { ...facts, type: video, digest: etag }
}
