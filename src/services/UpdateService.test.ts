// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { fakeGateway } from './testing'
import { UpdateService } from './UpdateService'

it.each([
  ['1.2.10', { app_version: '1.10.0', app_os: 'ios,android' }, true],
  ['1.999.999', { app_version: '2.0.0', app_os: ['ios'] }, true],
  ['1.10.0', { app_version: '1.10.0', app_os: 'ios' }, false],
  ['1.0.0', { app_version: '1.2.0', app_os: 'android' }, false],
  ['1.0.0', { app_version: '1.2', app_os: 'ios' }, false],
  ['1.0.0', {}, false],
])('an iPhone with %s is told of %o: %s', async (version, newest, isNewer) => {
  const gateway = fakeGateway({ update: { getProperty: () => ({ version, os: 'ios' }) } })
  gateway.answer({ success: true, data: newest })
  const check = new UpdateService().checkUpdate()
  if (isNewer) expect(await check).toEqual(newest)
  else await expect(check).rejects.toBeTruthy()
})
