export interface FileChoice {
  /** Media types such as "image/*", joined by commas; without them any file can be chosen. */
  accept?: string
  isMultiple?: boolean
  /** Asks for the system's own camera where there is one. */
  capture?: 'environment' | 'user'
}

/** A browser opens its file chooser only shortly after the person has touched the page. */
export const canChooseFiles = () => navigator.userActivation?.isActive !== false

/** The browser's file chooser. Resolves with the files in the order that it gives, with none after a cancel. */
export function chooseFiles({ accept = '', isMultiple = false, capture }: FileChoice = {}): Promise<File[]> {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept, multiple: isMultiple, hidden: true })
  if (capture) input.setAttribute('capture', capture)
  // Some browsers forget a chooser whose element is not on the page.
  document.body.append(input)
  return new Promise((resolve) => {
    const finish = () => {
      input.remove()
      resolve([...input.files!])
    }
    input.addEventListener('change', finish)
    input.addEventListener('cancel', finish)
    input.click()
  })
}
