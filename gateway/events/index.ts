import { PassThrough } from 'node:stream'
import type { Database } from 'better-sqlite3'
import type { FastifyInstance } from 'fastify'
import { envelope, failed, readParams, signedIn } from '../calls'
import { Failure } from '../failure'
import { chatAccount } from '../records'
import { findAccount } from '../store/accounts'
import { type Group, isMember } from '../store/groups'
import { keepEvent, takeEvents } from '../store/waitingEvents'

interface ChatMessage {
  /** 1 is a text, 2 anything else. */
  type: 1 | 2
  /** The sender's chat account. */
  userId: string
  msg: string
}

/** `content` is the JSON text of a record whose `topic` says what happened. */
export type DeviceEvent = { type: 'im'; list: ChatMessage[] } | { type: 'push'; content: string }

const heartbeat = 25_000
const longestMessage = 100_000

/** Bytes that may wait for a device that is slow to read, or has stopped. */
const longestQueue = 4 * 1024 * 1024

/** Of one user. What waits for all of them is kept in the memory. */
const mostDevices = 20

/** The streams of each gateway by user: one for every device that is connected. */
const streams = new WeakMap<Database, Map<number, Set<PassThrough>>>()

function streamsOf(db: Database, uid: number): Set<PassThrough> {
  if (!streams.has(db)) streams.set(db, new Map())
  const users = streams.get(db)!
  if (!users.has(uid)) users.set(uid, new Set())
  return users.get(uid)!
}

/** Reaches all devices of the user that are connected. Without one a notification waits for the next connection. */
export function sendEvent(db: Database, uid: number, event: DeviceEvent) {
  const reached = [...streamsOf(db, uid)].filter((stream) => write(stream, event))
  if (!reached.length && event.type === 'push') keepEvent(db, uid, event)
}

/** Lets the open chats of a company's members read what is new: the app itself rings at one person alone. */
export function wakeChats(db: Database, company: Group, writer: number) {
  for (const [uid, connected] of streams.get(db) ?? []) {
    if (uid === writer || !connected.size || !isMember(db, uid, company)) continue
    for (const stream of connected) write(stream, { type: 'im', list: [] })
  }
}

/** For a user whose sessions have ended. Devices that are still signed in connect again. */
export function endStreams(db: Database, uid: number) {
  for (const stream of streamsOf(db, uid)) stream.destroy()
}

/** Answers false for a device that no longer reads: it is given up, and may connect again. */
function write(stream: PassThrough, event: unknown): boolean {
  if (stream.destroyed || stream.writableLength > longestQueue) {
    stream.destroy()
    return false
  }
  stream.write(`data: ${JSON.stringify(event)}\n\n`)
  return true
}

/** One stream for each device that is signed in, and the way to send somebody a chat message. */
export function serveEvents(server: FastifyInstance, db: Database) {
  server.get('/local/events', (request, reply) => {
    const params = readParams(request)
    let uid: number
    try {
      uid = signedIn(request, db, params).uid
    } catch (error) {
      return failed(error as Failure)
    }
    const stream = new PassThrough()
    const connected = streamsOf(db, uid)
    // The one that has been connected the longest has most likely been forgotten.
    if (connected.size >= mostDevices) [...connected][0].destroy()
    connected.add(stream)
    // Without a sign of life, whatever lies between would give the connection up.
    const timer = setInterval(() => stream.write(':\n\n'), heartbeat)
    stream.once('close', () => {
      clearInterval(timer)
      connected.delete(stream)
    })

    stream.write(':\n\n')
    for (const event of takeEvents(db, uid)) write(stream, event)
    return reply.headers({ 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-store' }).send(stream)
  })

  server.post('/local/im', (request) => {
    const params = readParams(request)
    return envelope('chat message', params, () => {
      const { uid } = signedIn(request, db, params)
      const receiver = Number(/^m(\d+)$/.exec(params.text('receiver'))?.[1])
      const msg = params.text('message')
      if (!receiver || !findAccount(db, receiver)) throw new Failure('对方不存在')
      if (msg.length > longestMessage) throw new Failure('消息过长')

      const userId = chatAccount(findAccount(db, uid)!)
      const type = params.text('type', 'text') === 'text' ? 1 : 2
      sendEvent(db, receiver, { type: 'im', list: [{ type, userId, msg }] })
      return { data: true }
    })
  })
}
