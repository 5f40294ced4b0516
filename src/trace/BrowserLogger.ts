import { readNetworkType } from '@/phone/systemInfo'
import type { Fields, TraceConfig } from './Base'
import { Reporter } from './Reporter'

interface BrowserTraceConfig extends TraceConfig {
  /** Null when nobody is signed in. */
  uid: string | null
}

/** The reporter of a program that runs as a web page. It names pages after their route. */
export class BrowserLogger extends Reporter {
  constructor(protected override readonly config: BrowserTraceConfig) {
    super(config)
    this.setCommonInfo({
      sr: `${screen.width}x${screen.height}`,
      vp: `${innerWidth}x${innerHeight}`,
      ct: readNetworkType() ?? '',
      uid: config.uid,
    })
  }

  protected getPage(): string {
    return location.hash.replace(/^#\/?/, '').split('?', 1)[0] || '[index]'
  }

  /** Nobody waits for the collector's answer, which a page of another origin could not read. */
  protected sendRequest(url: string, body?: Fields): void {
    const request: RequestInit = body
      ? { method: 'POST', headers: { 'Content-Type': 'text/plain' }, body: JSON.stringify(body) }
      : { method: 'HEAD' }
    // The last records leave while the page closes.
    fetch(url, { ...request, mode: 'no-cors', keepalive: true }).catch(() => {})
  }
}
