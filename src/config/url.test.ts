// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'

const names = Object.keys(import.meta.env).filter((name) => /_(SERVICE|URL|HOST|DOMAINS)$/.test(name))

afterEach(() => {
  vi.unstubAllEnvs()
  vi.resetModules()
})

async function loadConfig(settings: Record<string, string>) {
  for (const name of names) vi.stubEnv(name, '')
  for (const [name, value] of Object.entries(settings)) vi.stubEnv(name, value)
  const { url } = await import('./url')
  const { apiDomains } = await import('./gateway')
  return { url, apiDomains }
}

it('lies on the page’s own origin where no setting names a host', async () => {
  const { url, apiDomains } = await loadConfig({})
  for (const address of Object.values(url))
    expect(new URL(address, location.href).origin).toBe(location.origin)
  expect(url.ossUrl).toBe(`${location.origin}/oss/`)
  expect(url.ossOriginUrl).toBe(`${location.origin}/oss-origin/`)
  expect(apiDomains).toEqual([location.host])
})

it('follows the settings, with or without a slash at their end', async () => {
  const { url, apiDomains } = await loadConfig({
    VITE_UPLOAD_SERVICE: 'https://up.example.com/',
    VITE_OSS_URL: 'https://files.example.com',
    VITE_MPA_SHARE_HOST: 'https://share.example.com',
    VITE_MPA_APP_ID: 'wx1',
    VITE_API_DOMAINS: 'a.example.com, b.example.com,',
  })
  expect(url).toMatchObject({
    serviceUrl: 'https://up.example.com/gateway/api',
    uploadService: 'https://up.example.com',
    basic: `${location.origin}/gateway/api`,
    ossUrl: 'https://files.example.com/',
    defaultVideoCover: 'https://files.example.com/common/img/video_cover.jpg',
    mpaShareUrl: 'https://share.example.com/ostrane/wx1',
  })
  expect(apiDomains).toEqual(['a.example.com', 'b.example.com'])
})
