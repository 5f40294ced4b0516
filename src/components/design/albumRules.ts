import type { ComponentPublicInstance } from 'vue'
import { isSameSize, type PageSize } from '@/design/sizes'
import type { StoredMaterial } from './DesignFile'

/* What holds for every album, whichever editor it is made in. */

type Editor = Pick<ComponentPublicInstance, 'context' | 'goBack' | 'isInFront' | 'ui'>
type Edition = Pick<StoredMaterial, 'etag' | 'sending'>

export const LEAVES_EDITS = '您正在编辑，是否确认离开？'
export const LEAVES_SAVE = '您正在保存样册，是否确认离开？'

/** All pages of an album have one size; without a `present` one any will do. The person is told. */
export function takesSize({ ui }: Pick<Editor, 'ui'>, size: PageSize, present?: PageSize): boolean {
  if (!present || isSameSize(size, present)) return true
  ui.toast('与当前模板尺寸不同，不能在同一个样册中使用！')
  return false
}

export const isThemeWanted = ({ ui }: Pick<Editor, 'ui'>) =>
  ui.isConfirmed('将该主题的模板全部加入到样册中？')

/** Plays an address that is only on trial, until the next one or none comes. */
export async function playMusic(address?: string): Promise<void> {
  const { MaterialMusic } = await import('@/components/material/MaterialMusic')
  const player = new MaterialMusic()
  if (address) player.setSrc(address, true)
  else player.clear()
}

/** Each editor has drafts of its own: one for each album, and one for a new one in each group. */
export function draftKey({ context }: Pick<Editor, 'context'>, editor: string, id?: number): string {
  return `editing.material:${editor}:${context.userId()}:${id ?? `group:${context.getCurrentGroupId()}`}`
}

/** Answers the work that was left, if the person wants to go on with it. */
export async function resumeDraft<Left extends Edition & { pages: unknown[] }>(
  editor: Pick<Editor, 'goBack' | 'isInFront' | 'ui'>,
  draft: { read(): Promise<Left | undefined>; remove(): Promise<void> },
  { etag }: Edition,
): Promise<Left | undefined> {
  const left = await draft.read().catch(() => undefined)
  if (!left) return undefined
  if (left.pages.length > 0) {
    // A save that was under way when the editor closed may have arrived.
    const isOutdated = ![left.etag, left.sending?.etag].includes(etag)
    const isWanted = await editor.ui.decide(`${isOutdated ? '样册已被修改，' : ''}是否继续上次的编辑？`)
    if (isWanted) return left
    // Undecided, he is asked again the next time.
    if (isWanted === undefined) {
      if (editor.isInFront()) editor.goBack()
      return undefined
    }
  }
  await draft.remove().catch(() => {})
  return undefined
}
