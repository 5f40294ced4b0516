import type { StyleValue } from 'vue'
import { addOverlay } from '@/components/layer/overlay'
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
export class DesignerUI {
  createDialog(title = '', content = '', btns: DialogButton[] = [], event?: (index: number) => void): void {
    this.ask(title, content, btns, event)
  }

  closeDialog(): void {
    for (const dialog of openDialogs) dialog.close()
  }

  /** Rejects without a reason when the person cancels. */
  confirm(msg: string): Promise<void> {
    return new Promise((resolve, reject) => {
      const onAnswer = (index: number) => index === 0 && resolve()
      this.ask('', msg, [{ text: '确定' }, { text: '取消' }], onAnswer, reject)
    })
  }

  alert(msg: string): Promise<void> {
    return new Promise((resolve) => this.ask('', msg, [{ text: '确定' }], undefined, resolve))
  }

  private ask(
    title: string,
    content: string,
    btns: DialogButton[],
    onAnswer?: (index: number) => void,
    onClose = () => {},
  ): void {
    const dialog = addOverlay<Question>(QuestionDialog, {
      title: title || '提示',
      content,
      btns: btns.map(({ text = '', style, event }, index) => ({
        name: text,
        style,
        func: (click) => {
          if (event) event(click)
          else onAnswer?.(index)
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
