export interface Mail {
  to: string
  subject?: string
  body?: string
}

/** The phone opens the program for this kind of address. The app stays where it is. */
function open(address: string): void {
  const link = document.createElement('a')
  link.href = address
  link.click()
}

export function composeMail({ to, subject = '', body = '' }: Mail): void {
  open(`mailto:${to}?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body)}`)
}

/** Some phones look for the text behind "?", others behind "&". */
export function composeSms(number: string, body = ''): void {
  open(`sms:${number}${body && `?&body=${encodeURIComponent(body)}`}`)
}

export const dial = (number: string) => open(`tel:${number}`)
