import '@/components/dialogs/dialogBox.css'
import './dialog.css'

const FADE = 300

export interface DialogButton {
  text?: string
  style?: Partial<CSSStyleDeclaration>
  event?: (click: MouseEvent) => void
}

function addElement<Tag extends 'div' | 'button'>(parent: Element, tag: Tag, className: string, text = '') {
  const element = document.createElement(tag)
  element.className = className
  element.textContent = text
  parent.append(element)
  return element
}

/** The designer's dialogs, drawn into its own page. A mask doesn't close them, only a button does. */
export class DesignerUI {
  createDialog(title = '', content = '', btns: DialogButton[] = [], event?: (index: number) => void): void {
    const box = addElement(document.body, 'div', 'vy-dialog-box designer-dialog')
    const mask = addElement(box, 'div', 'vy-dialog-mask')
    const panel = addElement(box, 'div', 'vy-dialog')
    panel.setAttribute('role', 'alertdialog')
    addElement(panel, 'div', 'vy-dialog-title', title || '提示')
    addElement(panel, 'div', 'vy-dialog-content', content)
    const footer = addElement(panel, 'div', 'vy-dialog-footer')
    btns.forEach((btn, index) => {
      const button = addElement(footer, 'button', 'vy-dialog-footer-btn', btn.text)
      Object.assign(button.style, btn.style)
      button.addEventListener('click', (click) => {
        if (btn.event) btn.event(click)
        else event?.(index)
        close(box)
      })
    })
    // The browser has to draw the box transparent first, or nothing fades.
    void box.offsetWidth
    mask.style.opacity = panel.style.opacity = '1'
  }

  closeDialog(): void {
    document.querySelectorAll('.vy-dialog-box').forEach(close)
  }

  /** Rejects without a reason when the person cancels. */
  confirm(msg: string): Promise<void> {
    return new Promise((resolve, reject) => {
      this.createDialog('提示', msg, [{ text: '确定' }, { text: '取消' }], (index) =>
        index === 0 ? resolve() : reject(),
      )
    })
  }

  alert(msg: string): Promise<void> {
    return new Promise((resolve) => {
      this.createDialog('提示', msg, [{ text: '确定' }], () => resolve())
    })
  }
}

function close(box: Element): void {
  for (const part of box.children) (part as HTMLElement).style.opacity = ''
  setTimeout(() => box.remove(), FADE)
}
