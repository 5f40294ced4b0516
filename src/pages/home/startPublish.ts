/*
 * Leads from a kind of material to the page where it is made: the page is fetched first, then
 * files are picked if the kind calls for them, and the page opens with what was picked.
 */
import type { ComponentPublicInstance } from 'vue'
import type { ParamsOf } from '@/framework/pages'

const PAGES = {
  movie: '/pages/material/file-edit',
  template: '/pages/folder/designer',
  pdf: '/pages/material/file-upload',
  image: '/pages/material/quick-edit',
  video: '/pages/material/file-edit',
  live: '/pages/material/publish-live',
} as const

export type PublishKind = keyof typeof PAGES

type Host = Pick<ComponentPublicInstance, 'errorText' | 'fetchPage' | 'open' | 'ui' | 'util'>

const MAX_PICTURES = 20

let isStarting = false

/** Lets the person choose what the new material is made of, and opens its page. A video has to be there first. */
export async function startPublish(host: Host, kind: PublishKind, onReady = () => {}): Promise<void> {
  const { ui, util } = host
  const page = PAGES[kind]
  // Shared by all hosts: a second tap does nothing while a page is being fetched.
  if (isStarting) return
  isStarting = true
  const canOpen = await host.fetchPage(page)
  isStarting = false
  if (!canOpen) return
  const params: ParamsOf<'fileEdit'> & ParamsOf<'quickEdit'> = {}
  try {
    if (kind === 'movie' || kind === 'video') {
      const videos = await (kind === 'movie'
        ? util.native.openVideoMaker()
        : util.native.openMedia(0, 1, 'video', true))
      params.file = videos?.[0]
      // Without a video it ends here quietly, before onReady.
      if (!params.file) return
    }
    // Runs after a video is chosen, but before pictures are.
    onReady()
    if (kind === 'image') {
      const media = await util.native.openMedia(0, MAX_PICTURES, 'image')
      // Unlike a video, pictures are optional: with none chosen the page opens without media.
      if (media?.length) params.media = media
    }
  } catch (failure) {
    return ui.toast(host.errorText(failure))
  }
  void host.open(page, params as never)
}
