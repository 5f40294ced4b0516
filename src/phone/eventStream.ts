import { watch } from 'vue'
import { type ChatMessage, deliver } from './chat'
import { notify, type PushPayload } from './push'
import { getSession, signInScreen } from './shell'

type GatewayEvent = { type: 'im'; list: ChatMessage[] } | ({ type: 'push' } & PushPayload)

const PAUSE = 10_000

/**
 * Receives chat messages and notifications for as long as the person is signed in. A browser has few
 * connections to a host, so one of its tabs holds the stream for all of them; when it goes, another takes
 * over. Without a secure address there are no locks, and each tab has a stream of its own.
 */
export async function openEventStream(): Promise<void> {
  const { session, user } = getSession() ?? {}
  if (!session || signInScreen.isShown) return
  const signedOut = new AbortController()
  const { signal } = signedOut
  watch(
    () => signInScreen.isShown,
    () => signedOut.abort(),
  )

  const name = `events:${String(user!.uid)}`
  const isShared = 'locks' in navigator
  const otherTabs = new BroadcastChannel(name)
  if (isShared) otherTabs.onmessage = ({ data }: MessageEvent<GatewayEvent>) => receive(data)
  signal.addEventListener('abort', () => otherTabs.close())
  const read = () =>
    readStream(session, signal, (event) => {
      receive(event)
      if (isShared) otherTabs.postMessage(event)
    })

  while (!signal.aborted) {
    await (isShared ? navigator.locks.request(name, { signal }, read).catch(() => {}) : read())
    // The gateway may be down, or this tab's session ended while that of another still lives.
    await new Promise((resolve) => setTimeout(resolve, PAUSE))
  }
}

function receive(event: GatewayEvent): void {
  if (event.type === 'im') deliver(event.list)
  else notify({ content: event.content })
}

/** Resolves when the stream has ended for good. After a broken connection the browser connects again by itself. */
function readStream(
  session: string,
  signal: AbortSignal,
  onEvent: (event: GatewayEvent) => void,
): Promise<void> {
  return new Promise((resolve) => {
    const stream = new EventSource(`/local/events?session=${encodeURIComponent(session)}`)
    const end = () => {
      stream.close()
      resolve()
    }
    // What happened in between is missing.
    stream.onopen = () => onEvent({ type: 'im', list: [] })
    stream.onmessage = ({ data }: MessageEvent<string>) => onEvent(JSON.parse(data) as GatewayEvent)
    stream.onerror = () => {
      if (stream.readyState === EventSource.CLOSED) end()
    }
    signal.addEventListener('abort', end, { once: true })
  })
}
