import { parseInert } from '@/design/markup'
import { toDataUrl } from '@/design/svg/toDataUrl'
import { registries } from '@/framework/registries'
import type { MediaProgress } from './FileBase'

/** Turns SVG markup into addresses and files. */
export class Svg {
  readonly toDataUrl = toDataUrl

  /** Resolves without a value when there is no markup. */
  async toFile(svg: Element | string): Promise<string | undefined> {
    const picture = typeof svg === 'string' ? parseInert(svg).querySelector('svg') : svg
    if (!picture) return undefined
    // As XML, with its namespace: an image element draws nothing else.
    const markup = new XMLSerializer().serializeToString(picture)
    const { file } = registries.util
    return file.saveAsFile(new Blob([markup], { type: 'image/svg+xml' }), `${file.uuid}.svg`)
  }

  /** The address of the stored picture. */
  async upload(svg: Element | string, process?: MediaProgress): Promise<string> {
    const address = (await this.toFile(svg)) ?? ''
    return new Promise((resolve, reject) => {
      registries.util.file.uploadImage(
        [address],
        process,
        (_status, url) => resolve(url),
        (_status, message) => reject({ errorMessage: message }),
      )
    })
  }
}
