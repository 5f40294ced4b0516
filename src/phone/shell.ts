import { shallowReactive } from 'vue'
import { shellStore } from './keyValueStore'
import { showScreen } from './layers/layers'
import { onPhone, tellPrograms } from './layers/programs'
import { forgetShares } from './share'

export interface ShellSession {
  session: string
  user: Record<string, unknown>
}

export interface AccountAccess {
  /** Signs the person in, for the sign-in screen. Rejects with a record whose `errorMessage` can be shown. */
  signIn(mobile: string, password: string): Promise<ShellSession>
  /** The present record of the signed-in user. */
  readUser(): Promise<Record<string, unknown>>
  /** Sends a code with which this number can be signed up, or the password of its account changed. */
  sendCode(mobile: string, purpose?: 'resetPassword'): Promise<unknown>
  signUp(mobile: string, password: string, code: string): Promise<unknown>
  resetPassword(mobile: string, password: string, code: string): Promise<unknown>
}

const SESSION = 'session'
const DATA = 'data:'
const GROUP_COOKIE = 'group'
const YEAR = 31_536_000

let accounts: AccountAccess | undefined

/** The shell stands below services, so start-up hands it what it needs of them. */
export function connectAccounts(access: AccountAccess): void {
  accounts = access
}

export const signInScreen = shallowReactive({
  isShown: false,
  /** Who finds his pages behind the screen, since his session ended in the midst of them. */
  awaited: undefined as unknown,
})
onPhone('signIn', () => (signInScreen.isShown = true))

function readJson(key: string): unknown {
  const text = shellStore.getItem(key)
  return text === null ? undefined : JSON.parse(text)
}

/** Adds `avatar_url` beside `avatarUrl` and so on: pages read the stored user in both spellings. */
function withSnakeCaseNames(user: Record<string, unknown>): Record<string, unknown> {
  const twins = Object.entries(user).map(([name, value]) => [
    name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`),
    value,
  ])
  return { ...user, ...Object.fromEntries(twins) }
}

export function getSession(): ShellSession | undefined {
  return readJson(SESSION) as ShellSession | undefined
}

export async function signIn(mobile: string, password: string): Promise<void> {
  const { session, user } = await accounts!.signIn(mobile, password)
  shellStore.setItem(SESSION, JSON.stringify({ session, user: withSnakeCaseNames(user) }))
}

export async function refreshUser(): Promise<Record<string, unknown> | undefined> {
  const present = getSession()
  if (!present || !accounts) return undefined
  const user = withSnakeCaseNames(await accounts.readUser())
  shellStore.setItem(SESSION, JSON.stringify({ ...present, user }))
  return user
}

export function logout(): void {
  shellStore.removeItem(SESSION)
  forgetShares()
}

/** Opens the sign-in screen. The old session goes first, or the next start would sign the person in again. */
export function toLogin(): void {
  logout()
  tellPrograms('signIn')
}

/** The same, for a person who did not mean to leave. */
export function toLoginAgain(): void {
  signInScreen.awaited = getSession()?.user.uid
  toLogin()
}

/** Resolves when the person has left the screen. */
export const toResetPassword = () => showScreen(() => import('./PasswordForm.vue'), { purpose: 'change' })

export const sendCode: AccountAccess['sendCode'] = (...form) => accounts!.sendCode(...form)
export const signUp: AccountAccess['signUp'] = (...form) => accounts!.signUp(...form)
export const resetPassword: AccountAccess['resetPassword'] = (...form) => accounts!.resetPassword(...form)

/**
 * All tabs are one phone. Calls back when another one has signed in somebody else than who is in this one, or
 * him whom this one asks to sign in.
 */
export function onSignedInElsewhere(callback: () => void): void {
  const readPerson = () => getSession()?.user.uid
  const person = readPerson()
  addEventListener('storage', () => {
    const present = readPerson()
    if (present !== undefined && (present !== person || signInScreen.isShown)) callback()
  })
}

/** The cookie travels with the next request: some calls name an owner, who may own several groups. */
export function changeGroup(group: { id: number }): void {
  document.cookie = `${GROUP_COOKIE}=${group.id}; path=/; max-age=${YEAR}; SameSite=Strict`
}

export function saveData(key: string, value: unknown): void {
  shellStore.setItem(DATA + key, JSON.stringify(value ?? null))
}

export function getData(key: string): unknown {
  return readJson(DATA + key)
}
