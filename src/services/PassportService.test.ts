// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { registries } from '@/framework/registries'
import { fakeGateway } from './testing'

/**
 * Shared by all cases here. `sent` hands over the calls made since it was last asked, so each case
 * sees its own alone.
 */
const gateway = fakeGateway()
const { passport } = registries.service
const MANAGER = 'tamsel.drovane.spread.manage.manager.'

// Only the service's own word "resetPassword" selects the reset type. The gateway's word
// "PWD_RESET", given as a kind, counts like any other and falls back to the type for registration.
it.each([
  ['resetPassword', 'PWD_RESET'],
  ['PWD_RESET', 'REGISTER_VERIFY'],
  [undefined, 'REGISTER_VERIFY'],
])('sends and checks a code of the kind %s for %s', async (kind, type) => {
  await passport.sendCaptcha('138', kind)
  await passport.checkCaptcha('138', '1234', kind)
  expect(gateway.sent()).toMatchObject([
    [`${MANAGER}sendCaptcha`, { mobile: '138', type }],
    [`${MANAGER}checkCaptcha`, { mobile: '138', captcha: '1234', type }],
  ])
})

it('signs a company up under its number, and sends a new password as it was typed', async () => {
  await passport.signIn('138', 'typed', '1234')
  await passport.resetPassword('138', 'typed', '1234')
  const [signUp, reset] = gateway.sent()
  const account = { mobile: '138', password: 'typed', smsCaptcha: '1234' }
  // The service sends this member as JSON text; the fake gateway shows it parsed.
  expect(signUp[1].signInRequest).toEqual({ ...account, company: true, name: '138' })
  expect(reset).toMatchObject([`${MANAGER}resetPassword`, account])
})
