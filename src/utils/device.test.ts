// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import Device from './device'

// The offline flag outranks the connection type, so the last case gives "none" despite its wifi. A
// speed class without a type names no network.
it.each([
  [{ onLine: true, connection: { type: 'wifi', effectiveType: '4g' } }, 'WiFi网络'],
  [{ onLine: true, connection: { type: 'ethernet' } }, '有线网络'],
  [{ onLine: true, connection: { effectiveType: '4g' } }, '未知网络'],
  [{ onLine: true }, '未知网络'],
  [{ onLine: false, connection: { type: 'wifi' } }, '未连接网络'],
])('names the network of %o', (network, name) => {
  const userAgent = 'Mozilla/5.0 (iPhone; CPU iPhone OS 16_2 like Mac OS X)'
  vi.stubGlobal('navigator', { userAgent, language: 'zh-CN', ...network })
  // Screen lengths are multiplied by the pixel ratio: 360 x 3 = 1080 and 640 x 3 = 1920.
  vi.stubGlobal('screen', { width: 360, height: 640 })
  vi.stubGlobal('devicePixelRatio', 3)
  expect(new Device().getDeviceInfo()).toMatchObject({
    Screen: '1080x1920',
    OS: { Language: 'zh-CN', Name: 'iOS', Version: '16.2' },
    NetworkInfo: name,
    IMEI: '',
  })
})
