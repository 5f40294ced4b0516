import { bus } from './bus'
import type { EventName } from './events'
import { askPage, closePage, openPage } from './navigation'
import type { RawParams } from './pages'
import { pathOf } from './routes'

/*
 * The one channel between the designer and the main app, on one of whose pages it stands. Messages travel
 * as JSON text, since a page's living record can't, and count only from the own origin and the expected window.
 */

/** What the designer tells the page that holds it. */
export type DesignerMessage =
  | { type: 'loaded' }
  /** A saved material, and the picture of its first page. */
  | { type: 'ok'; material: Record<string, unknown>; face: string }

/** What the designer asks of the main app. */
type Request =
  | { type: 'openPage' | 'askPage'; page: string; params: RawParams }
  | { type: 'closePage' }
  | { type: 'tell'; messages: DesignerMessage[] }
  | { type: 'raise'; event: EventName; params: unknown }

interface Answer {
  /** Why it could not be done. */
  failure?: string
  result?: RawParams
}

/** What the main app tells its designers. */
interface Notice {
  type: 'result'
  result: unknown
}

type Listener = (messages: DesignerMessage[]) => void

const listeners = new Map<HTMLIFrameElement, Listener>()

function onMessage<Message>(handle: (message: Message, event: MessageEvent<string>) => void): void {
  addEventListener('message', (event: MessageEvent<unknown>) => {
    if (event.origin !== location.origin || typeof event.data !== 'string') return
    handle(JSON.parse(event.data) as Message, event as MessageEvent<string>)
  })
}

// The designer's side

/** Developers, and the host of a display, open the designer alone. */
export const standsAlone = () => parent === window

/** Rejects when the main app could not do it, or when the designer stands alone. */
function ask(request: Request): Promise<RawParams | undefined> {
  if (standsAlone()) return Promise.reject(new Error('there is no main app around this page'))
  const { port1, port2 } = new MessageChannel()
  parent.postMessage(JSON.stringify(request), location.origin, [port2])
  return new Promise((resolve, reject) => {
    port1.onmessage = ({ data }: MessageEvent<string>) => {
      port1.close()
      const { failure, result } = JSON.parse(data) as Answer
      if (failure) reject(new Error(failure))
      else resolve(result)
    }
  })
}

/** Takes a route name or path. */
export async function openMainPage(page: string, params: RawParams = {}): Promise<void> {
  await ask({ type: 'openPage', page, params })
}

/** Resolves with what that page hands back. */
export function askMainPage(page: string, params: RawParams = {}): Promise<RawParams | undefined> {
  return ask({ type: 'askPage', page, params })
}

export function closeDesigner(): void {
  ask({ type: 'closePage' }).catch((error: Error) => console.warn('close', error.message))
}

/** Nobody listens where the designer stands alone. */
export function tellHost(...messages: DesignerMessage[]): void {
  ask({ type: 'tell', messages }).catch(() => {})
}

/** Raises an event on the main app's bus. */
export function raiseInMainApp(event: EventName, params?: unknown): void {
  ask({ type: 'raise', event, params }).catch(() => {})
}

/** Results of the main app's pages reach the living pages of the designer too. */
export function hearMainApp(): void {
  onMessage<Notice>(({ type, result }, { source }) => {
    if (source === parent && type === 'result') bus.emit('returnParams', result as RawParams)
  })
}

// The main app's side

const frames = () => [...document.querySelectorAll<HTMLIFrameElement>('[data-page] iframe')]

/** For the page that holds the designer. Hands out the messages of one event together; answers the function that ends it. */
export function hearDesigner(frame: HTMLIFrameElement, listener: Listener): () => void {
  listeners.set(frame, listener)
  return () => listeners.delete(frame)
}

async function answer(request: Request, frame: HTMLIFrameElement): Promise<RawParams | undefined> {
  if (request.type === 'askPage') return askPage(pathOf(request.page), request.params)
  if (request.type === 'openPage') await openPage(pathOf(request.page), request.params)
  else if (request.type === 'closePage') closePage()
  else if (request.type === 'tell') listeners.get(frame)?.(request.messages)
  else if (request.type === 'raise') bus.emit(request.event, request.params as never)
  return undefined
}

/** Serves the designers in frames on the app's pages. */
export function serveDesigner(): void {
  onMessage<Request>((request, { source, ports }) => {
    const frame = frames().find(({ contentWindow }) => contentWindow === source)
    if (!frame) return
    const reply = (answer: Answer) => ports[0].postMessage(JSON.stringify(answer))
    answer(request, frame).then(
      (result) => reply({ result }),
      (error: Error) => reply({ failure: error.message || String(error) }),
    )
  })
  bus.on('returnParams', (result) => {
    const notice: Notice = { type: 'result', result }
    for (const { contentWindow } of frames()) {
      contentWindow?.postMessage(JSON.stringify(notice), location.origin)
    }
  })
}
