/*
 * Shows questions and messages as overlays. Both createDialog and alert go through ask, which
 * turns the buttons into those of the dialog component and keeps each dialog in a shared set until
 * it closes. Through that set closeDialog reaches all that are open.
 */
import type { StyleValue } from 'vue'
import { addOverlay } from '@/components/layer/overlay'
import type { ModalResult } from '@/phone/feedback'
import { UI } from '@/utils/UI'
import QuestionDialog from './QuestionDialog.vue'

export interface DialogButton {
  text?: string
  style?: StyleValue
  /** Without a click when the back key stands for the button. */
  event?: (click?: MouseEvent) => void
}

type Question = InstanceType<typeof QuestionDialog>

const openDialogs = new Set<Question>()

/** The designer's dialogs. A mask doesn't close them, only a button or the back key does. */
export class DesignerUI extends UI {
  createDialog(title = '', content = '', btns: DialogButton[] = [], event?: (index: number) => void): void {
    this.ask(title, content, btns, event)
  }

  closeDialog(): void {
    // Closing may remove a dialog from the set during the loop, which the iteration of a Set
    // allows.
    for (const dialog of openDialogs) dialog.close()
  }

  override alert(
    msg = '',
    title = '提示',
    { ok, cancel } = { ok: '确定', cancel: '' },
  ): Promise<ModalResult> {
    // An empty label gives no button. By default only "确定" is left, at index 0, which is also the
    // last index and so means agreement.
    const btns = [cancel, ok].filter(Boolean).map((text) => ({ text }))
    return new Promise((resolve) => {
      // Only the first call settles the promise, so a close that follows a click changes nothing.
      // `isLeft` marks an answer that came without a click.
      const answer = (confirm: boolean, isLeft: boolean) =>
        resolve({ confirm, cancel: !confirm, ...(isLeft && { isLeft }) })
      this.ask(
        title,
        msg,
        btns,
        (index, click) => answer(index === btns.length - 1, !click),
        () => answer(false, true),
      )
    })
  }

  private ask(
    title: string,
    content: string,
    btns: DialogButton[],
    onAnswer?: (index: number, click?: MouseEvent) => void,
    onClose = () => {},
  ): void {
    const dialog = addOverlay<Question>(QuestionDialog, {
      title: title || '提示',
      content,
      btns: btns.map(({ text = '', style, event }, index) => ({
        name: text,
        style,
        func: (click) => {
          // It can still be tapped while it fades.
          if (!dialog.isShown) return
          // A button with a handler of its own doesn't report its index.
          if (event) event(click)
          else onAnswer?.(index, click)
          dialog.close()
        },
      })),
      onClose() {
        openDialogs.delete(dialog)
        onClose()
      },
    })
    openDialogs.add(dialog)
  }
}
