import * as feedback from '@/phone/feedback'
import { pageStack } from '@/phone/pages/pageStack'

/** The phone's own feedback: toasts, the loading box, questions and sheets. */
export class UI {
  /** Without a duration it stands for as long as it takes to read. */
  toast(title = '', icon?: string, duration?: number): void {
    feedback.showToast(title, icon, duration)
  }

  /** Without a title the box goes. */
  loading(title?: string | number | false, mask = true, ms?: number): void {
    if (title && title !== '0') feedback.showLoading(String(title), { mask, ms })
    else feedback.hideLoading()
  }

  alert(content = '', title = '提示', buttons = { ok: '确定', cancel: '' }): Promise<feedback.ModalResult> {
    return feedback.showModal({ title, content, confirmText: buttons.ok, cancelText: buttons.cancel })
  }

  /** Whether the person agrees. Nothing when he goes back without an answer. */
  async decide(content = '', title = '提示'): Promise<boolean | undefined> {
    const { confirm, isLeft } = await this.alert(content, title, { ok: '确定', cancel: '取消' })
    return isLeft ? undefined : confirm
  }

  /** Whether the person agrees. */
  async isConfirmed(content?: string, title?: string): Promise<boolean> {
    return !!(await this.decide(content, title))
  }

  /** Rejects without a value when the person cancels. */
  async confirm(content?: string, title?: string): Promise<void> {
    if (!(await this.isConfirmed(content, title))) throw undefined
  }

  actionSheet(itemList: string[]): Promise<number> {
    return feedback.showActionSheet(itemList)
  }

  /** Where the first match on the page in front stands, measured from the corner of the app's column. */
  async getFrameBounds(_scope: unknown, selector: string): Promise<DOMRect | null> {
    const frame = document.querySelector(`[data-page="${pageStack.top?.id}"]`)
    const element = frame?.querySelector(selector)
    if (!frame || !element) return null
    const { x, y, width, height } = element.getBoundingClientRect()
    const column = frame.getBoundingClientRect()
    return new DOMRect(x - column.x, y - column.y, width, height)
  }
}
