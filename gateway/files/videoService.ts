/*
 * Takes a large video over several requests and makes one stored file of it. The signed grant from
 * grantVideo comes back with later requests and carries the size, from which the number of parts
 * and the length of the last one are worked out. Parts gather in a temporary folder named after
 * the videoId until a closing form arrives. Then they are joined, hashed, kept in the store and
 * recorded, in that order. Closings of one video go through a turn per videoId, so a repeated one
 * gets the upload already recorded.
 */
import { createHash, randomBytes } from 'node:crypto'
import { createReadStream, createWriteStream } from 'node:fs'
import { mkdir, rename, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { pipeline } from 'node:stream/promises'
import type { Database } from 'better-sqlite3'
import type { FastifyInstance, FastifyRequest } from 'fastify'
import { originOf } from '../calls'
import { Failure } from '../failure'
import { fileUpload } from '../library/uploads'
import { findUpload, recordUpload, type Upload, uploadGroupId } from '../store/uploads'
import type { FileStore, ReceivedFile } from './FileStore'
import { dropFiles, readForm } from './forms'
import { readGrant, signGrant } from './grants'
import { extensionOf, isVideo } from './mediaTypes'
import { processPicture } from './pictures'
import { TurnsByKey } from './Turns'

/**
 * The sender has to cut the video at this very size, since a part of another length is refused;
 * the last part alone may be shorter.
 */
const partSize = 1024 * 1024

interface VideoGrant {
  uid: number
  groupId: number
  videoId: string
  name: string
  size: number
}

/** The id says nothing: whoever knows it may watch the video. */
export function grantVideo(grant: Omit<VideoGrant, 'videoId'>, origin: string) {
  const videoId = randomBytes(16).toString('hex')
  // grantOf splits the authorization at the dot again, so neither half may contain one.
  const { policy, signature } = signGrant({ ...grant, videoId })
  return { videoId, uploadAuth: `${policy}.${signature}`, uploadAddress: `${origin}/local/video/${videoId}` }
}

interface VideoRoute {
  Params: { videoId: string; number: string }
}

/** Takes a video in parts, in any order; a form with what is known of the video closes the upload. */
export function serveVideoService(server: FastifyInstance, db: Database, store: FileStore) {
  /** A sender who has waited long for the answer asks again. */
  const closings = new TurnsByKey()

  // Part numbers start at 1. A video of 2,500,000 bytes has 3 parts: two of 1,048,576 bytes and a
  // last one of 402,848.
  server.put<VideoRoute>('/local/video/:videoId/:number', async (request) => {
    const { videoId, size } = grantOf(request)
    const number = Number(request.params.number)
    const count = countParts(size)
    if (!Number.isInteger(number) || number < 1 || number > count) throw new Failure('没有这个分片', '404')

    const expected = number < count ? partSize : size - (count - 1) * partSize
    const part = await store.receive(request.raw, expected)
    if (part.size !== expected) {
      await store.drop(part.path)
      throw new Failure('分片大小有误')
    }
    await mkdir(store.temporaryPath(videoId), { recursive: true })
    // The name comes from the parsed number, so "01" is stored as "1", which is what joinParts
    // looks for.
    await rename(part.path, join(store.temporaryPath(videoId), String(number)))
    return { success: true }
  })

  server.post<VideoRoute>('/local/video/:videoId', async (request) => {
    const grant = grantOf(request)
    const form = await readForm(request, store, grant.uid)
    try {
      // The lookup belongs inside the turn: a second closing must see the record of the first,
      // because the parts are gone by then.
      const upload = await closings.take(
        grant.videoId,
        async () => findUpload(db, grant.videoId) ?? closeUpload(grant, form.fields, form.files.frame),
      )
      const url = `${originOf(request)}/oss/${upload.key}`
      return { success: true, data: { id: upload.id, videoId: grant.videoId, url } }
    } finally {
      // The frame is read from the form's own file, so the files may go no sooner than closeUpload
      // has ended.
      await dropFiles(form, store)
    }
  })

  // What remains of the grant without the videoId goes into the record as it is. The videoId
  // becomes the etag, by which the upload is found again.
  async function closeUpload(
    { videoId, ...owner }: VideoGrant,
    { duration, width, height, ...fields }: Record<string, string>,
    frame?: ReceivedFile,
  ): Promise<Upload> {
    const path = await joinParts(videoId, countParts(owner.size))
    const key = `video/${videoId}.${isVideo(owner.name) ? extensionOf(owner.name) : 'mp4'}`
    const digest = createHash('md5')
    // Hashes the joined file while it still lies under its temporary path, before the store takes
    // it.
    await pipeline(createReadStream(path), digest)
    await store.keep(path, key)
    const upload = {
      ...owner,
      groupId: uploadGroupId(db, owner.uid, owner.groupId, fields),
      etag: videoId,
      key,
      cover: frame ? await keepFrame(frame, `video/${videoId}.jpg`) : null,
      duration: positive(duration),
      width: positive(width),
      height: positive(height),
      fields,
    }
    recordUpload(db, upload)
    await fileUpload(db, store, { ...upload, digest: digest.digest('hex') })
    return findUpload(db, videoId)!
  }

  async function joinParts(videoId: string, count: number): Promise<string> {
    // Under another name nobody can change a part or close the upload a second time.
    const folder = store.temporaryPath(`${videoId}.closing`)
    const parts = Array.from({ length: count }, (_, index) => String(index + 1))
    for (const part of parts) {
      // Looks for the whole set before anything is moved, so a missing part leaves the folder in
      // place and the sender can add it.
      await stat(join(store.temporaryPath(videoId), part)).catch(() => {
        throw new Failure('视频还没有传完')
      })
    }
    await rename(store.temporaryPath(videoId), folder)
    const path = store.temporaryPath()
    for (const part of parts) {
      // Appending matters: the default flag would empty the file for each part and leave the last
      // one alone. Waiting for each pipeline keeps the order.
      await pipeline(createReadStream(join(folder, part)), createWriteStream(path, { flags: 'a' }))
    }
    await store.drop(folder)
    return path
  }

  /** Without a readable frame the video has the default cover. */
  async function keepFrame(frame: ReceivedFile, key: string): Promise<string | null> {
    const path = store.temporaryPath()
    try {
      // No steps are given, so the frame is merely written anew as JPEG in its own size.
      await processPicture(frame.path, [], 'jpeg', path)
    } catch {
      return null
    }
    await store.keep(path, key)
    return key
  }
}

function grantOf(request: FastifyRequest<VideoRoute>): VideoGrant {
  const [policy, signature] = (request.headers.authorization ?? '').split('.')
  const grant = readGrant<VideoGrant>(policy, signature)
  // A grant holds for one video; with another id in the address it is refused.
  if (grant.videoId !== request.params.videoId) throw new Failure('上传授权无效', '403')
  return grant
}

/**
 * A size of 0 still counts as one part, of 0 bytes, so that there is something to join.
 */
const countParts = (size: number) => Math.max(1, Math.ceil(size / partSize))

/**
 * Missing, empty, unreadable, negative and infinite values become null; "12.5" becomes 12.5.
 */
const positive = (text?: string) => (Number(text) > 0 && Number(text) < Infinity ? Number(text) : null)
