/*
 * Carries the sign-in screen's requests to the services, looking them up in the registries on
 * every call. Only signing in has steps of its own.
 */
import { registries } from '@/framework/registries'
import type { AccountAccess } from '@/phone/shell'

/** What the phone's sign-in screen needs of the services. */
export const accounts: AccountAccess = {
  async signIn(mobile, password) {
    const { context, service } = registries
    const previousId = context.userId()
    await service.user.login(mobile, password)
    const token = context.session()
    try {
      const user = token && (await service.user.get())
      if (!user) throw { errorMessage: '登录失败，请稍后重试' }
      // With 5 signed in before and 7 now, the context is cleared; the token read earlier is then
      // set again.
      if (previousId && previousId !== user.uid) context.clearAll()
      context.session(token)
      return { session: token, user: { ...user } }
    } catch (error) {
      // Reached when the token or user is missing too, but not when `login` itself fails.
      service.user.logout()
      throw error
    }
  },

  sendCode: (...request) => registries.service.passport.sendCaptcha(...request),
  signUp: (...form) => registries.service.user.register(...form),
  resetPassword: (...form) => registries.service.passport.resetPassword(...form),

  async readUser() {
    return { ...(await registries.service.user.get()) }
  },
}
