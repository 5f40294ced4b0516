import { closePage, openPage, type PageParams } from './navigation'
import { pathOf } from './routes'

/** What the designer asks of the page stack that it stands on. */
type Request = { type: 'openPage'; page: string; params: string } | { type: 'closePage' }

/** Rejects when the main app could not do it, or when the designer stands alone. */
function ask(request: Request): Promise<void> {
  if (parent === window) return Promise.reject(new Error('there is no main app around this page'))
  const { port1, port2 } = new MessageChannel()
  parent.postMessage(request, location.origin, [port2])
  return new Promise((resolve, reject) => {
    port1.onmessage = ({ data }: MessageEvent<string>) => {
      port1.close()
      if (data) reject(new Error(data))
      else resolve()
    }
  })
}

/** For the designer. Takes a route name or path; the parameters travel as text, since a page's living record can't. */
export function openMainPage(page: string, params: PageParams = {}): Promise<void> {
  return ask({ type: 'openPage', page, params: JSON.stringify(params) })
}

export function closeDesigner(): Promise<void> {
  return ask({ type: 'closePage' })
}

const isOnPage = (source: unknown) =>
  [...document.querySelectorAll<HTMLIFrameElement>('[data-page] iframe')].some(
    (frame) => frame.contentWindow === source,
  )

/** For the main app. Listens only to the app's own programs, in frames on its pages. */
export function serveDesigner(): void {
  addEventListener('message', async ({ origin, source, data, ports }: MessageEvent<Request>) => {
    if (origin !== location.origin || !isOnPage(source)) return
    if (data?.type === 'openPage') {
      const failure = await openPage(pathOf(data.page), JSON.parse(data.params) as PageParams).then(
        () => '',
        (error: Error) => error.message,
      )
      ports[0].postMessage(failure)
    } else if (data?.type === 'closePage') {
      closePage()
      ports[0].postMessage('')
    }
  })
}
