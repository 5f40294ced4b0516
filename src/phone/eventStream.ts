import { watch } from 'vue'
import { type ChatMessage, deliver } from './chat'
import { notify, type PushPayload } from './push'
import { getSession, signInScreen } from './shell'

type GatewayEvent = { type: 'im'; list: ChatMessage[] } | ({ type: 'push' } & PushPayload)

const PAUSE = 10_000

/** Receives chat messages and notifications for as long as the person is signed in. */
export function openEventStream(): void {
  const session = getSession()?.session
  if (!session || signInScreen.isShown) return
  const stream = new EventSource(`/local/events?session=${encodeURIComponent(session)}`)
  stream.onmessage = ({ data }: MessageEvent<string>) => {
    const event = JSON.parse(data) as GatewayEvent
    if (event.type === 'im') deliver(event.list)
    else notify({ content: event.content })
  }
  const stopWatching = watch(
    () => signInScreen.isShown,
    () => stream.close(),
  )
  stream.onerror = () => {
    // The browser connects again by itself, unless the gateway answered with something else than a stream.
    if (stream.readyState !== EventSource.CLOSED) return
    stopWatching()
    setTimeout(openEventStream, PAUSE)
  }
}
