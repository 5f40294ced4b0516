import type { Directive } from 'vue'
import { bus } from './bus'
import { registries } from './registries'

const LONG_PRESS = 300

/** For handlers of events: stops the event when nobody is signed in, and answers whether somebody is. */
export function checkLogin(event: Event): boolean {
  const isSignedIn = registries.context.checkLogin()
  if (!isSignedIn) event.stopPropagation()
  return isSignedIn
}

/** Calls the bound function when a finger has stayed for a moment. */
const longpress: Directive<HTMLElement, () => void> = {
  mounted(element, { value }) {
    let timer: ReturnType<typeof setTimeout> | undefined
    const end = () => {
      clearTimeout(timer)
      timer = undefined
    }
    element.addEventListener('touchstart', () => {
      timer ??= setTimeout(() => {
        timer = undefined
        value()
      }, LONG_PRESS)
    })
    element.addEventListener('touchend', end)
    element.addEventListener('touchcancel', end)
  },
}

/** A tap of somebody who isn't signed in asks for the sign-in instead. */
const login: Directive<HTMLElement, unknown> = {
  mounted(element, { value }) {
    if (!value) return
    element.addEventListener('click', (event) => {
      if (checkLogin(event)) return
      event.preventDefault()
      bus.emit('showLogin')
    })
  },
}

/** `v-login-show:true` shows an element to who is signed in, `v-login-show="true"` to who is not. */
const loginShow: Directive<HTMLElement, unknown, string, string> = {
  beforeMount(element, { arg, value }) {
    const isSignedIn = registries.context.checkLogin()
    const isShown =
      (!isSignedIn && value === true) || ((isSignedIn || value === undefined) && arg === String(isSignedIn))
    if (!isShown) element.style.display = 'none'
  },
}

export const directives = { longpress, login, 'login-show': loginShow }
