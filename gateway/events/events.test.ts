/*
 * Tests the event stream and chat messages over real HTTP against one gateway that all tests
 * share. Messages go out through a form post, and a small reader of the stream hands back the
 * events one by one. Because state carries over between tests, they close the devices they open,
 * and the restart keeps the data folder.
 */
import { once } from 'node:events'
import { connect as connectTcp } from 'node:net'
import { setTimeout as pause } from 'node:timers/promises'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { demoSignIns } from '../demo/index'
import { openDatabase } from '../store/database'
import { keepEvent } from '../store/waitingEvents'
import { startTestGateway } from '../testing'

const push = { type: 'push', content: '{"topic":"com.tamsel.selvane.specimen.favorite"}' }

let gateway: Awaited<ReturnType<typeof startTestGateway>>
let sessions: string[]

beforeAll(async () => {
  gateway = await startTestGateway()
  // The order matters: the tests take the first session for user 1001 and the second for 1002.
  sessions = await Promise.all(demoSignIns.map(({ mobile }) => gateway.signIn(mobile)))
})
afterAll(() => gateway.close())

async function send(session: string, receiver: string, message: string, type = 'text') {
  const body = new URLSearchParams({ session, receiver, message, type })
  return (await fetch(`${gateway.address}/local/im`, { method: 'POST', body })).json()
}

/** A device of the user, with a function that waits for its next event. */
async function connect(session: string) {
  const ending = new AbortController()
  const response = await fetch(`${gateway.address}/local/events?session=${session}`, {
    signal: ending.signal,
  })
  expect(response.headers.get('content-type')).toBe('text/event-stream')
  const reader = response.body!.pipeThrough(new TextDecoderStream()).getReader()
  let text = ''
  return {
    async next() {
      for (;;) {
        // Heartbeats have no data line and are passed over. What follows the first event stays in
        // the text for the next call, since one chunk may hold several events.
        const found = /data: (.*)\n\n/.exec(text)
        if (found) {
          text = text.slice(found.index + found[0].length)
          return JSON.parse(found[1])
        }
        text += (await reader.read()).value
      }
    },
    close: () => ending.abort(),
  }
}

it('brings a chat message to every device of its receiver, from the account of its sender', async () => {
  const devices = [await connect(sessions[1]), await connect(sessions[1])]
  expect(await send(sessions[0], 'm1002', '你好\n\n& 再见')).toEqual({ success: true, data: true })
  for (const device of devices) {
    expect(await device.next()).toEqual({
      type: 'im',
      list: [{ type: 1, userId: 'm1001', msg: '你好\n\n& 再见' }],
    })
    device.close()
  }
})

it('lets colleagues read on when a customer writes to their company', async () => {
  const salesman = await gateway.signIn('13800001101')
  const colleague = await connect(salesman)
  const employees = 'tamsel.drovane.spread.manage.authorize.get_employee_group'
  const { id } = (await gateway.call(employees, { session: sessions[0], owner_uid: 1001 })).data
  const message = { msg_type: 'text', body: { text: '在吗' } }
  const sides = { from_gid: 0, to_uid: 1001, to_gid: id }
  await gateway.call('rzk.basic.im.send', { session: sessions[1], ...sides, message })
  // The empty list only tells the app to read again; the message itself is not in it.
  expect(await colleague.next()).toEqual({ type: 'im', list: [] })
  colleague.close()
})

it('keeps notifications while nobody is connected, over a restart too, but no chat messages', async () => {
  const gone = await connect(sessions[0])
  gone.close()
  // Gives the gateway time to notice the closed connection, so that the next message really finds
  // no device.
  await pause(100)
  await send(sessions[1], 'm1001', '{"id":1}', 'specimen')
  const db = openDatabase(gateway.dataFolder)
  keepEvent(db, 1001, push)
  db.close()
  await gateway.restart()

  const device = await connect(sessions[0])
  expect(await device.next()).toEqual(push)
  const second = await connect(sessions[0])
  await send(sessions[1], 'm1001', '{"id":2}', 'specimen')
  // Its first event is the new message: the notification was handed out once, to the device
  // before, and the message with id 1 was not kept.
  expect(await second.next()).toEqual({ type: 'im', list: [{ type: 2, userId: 'm1002', msg: '{"id":2}' }] })
  device.close()
  second.close()
})

it('gives up a device that no longer reads', async () => {
  const socket = connectTcp(Number(new URL(gateway.address).port), '127.0.0.1')
  socket.write(`GET /local/events?session=${sessions[1]} HTTP/1.1\r\nHost: gateway\r\n\r\n`)
  await once(socket, 'data')
  // Unread data now piles up in the gateway. Each message has 90,000 characters, under the limit
  // of 100,000, but 270,000 bytes; 150 of them make about 40 MB against a queue of 4 MB.
  socket.pause()
  const closed = once(socket, 'close')
  for (let count = 0; count < 150; count++) await send(sessions[0], 'm1002', '长'.repeat(90_000))
  // A paused socket would not report its end until the data before it has been read.
  socket.resume()
  await closed
})

it('refuses a message to nobody, and whoever is not signed in', async () => {
  expect(await send(sessions[0], 'm999999', '你好')).toMatchObject({
    success: false,
    errorMessage: '对方不存在',
  })
  const missing = await send('no-session', 'm1001', '你好')
  expect(missing.error_code).toBe('1088')
  expect(missing).not.toHaveProperty('success')
  expect(await (await fetch(`${gateway.address}/local/events?session=x`)).json()).toEqual(missing)
})

it('gives up the oldest of more devices than anybody has', async () => {
  const devices: Awaited<ReturnType<typeof connect>>[] = []
  // Connects 21 devices, one after another so that their age is certain. The last exceeds the
  // limit of 20 and ends the first.
  while (devices.length <= 20) devices.push(await connect(sessions[0]))
  const [first, second, ...others] = devices
  await expect(first.next()).rejects.toThrow()
  await send(sessions[1], 'm1001', 'x')
  expect(await second.next()).toMatchObject({ type: 'im' })
  for (const device of [second, ...others]) device.close()
})
