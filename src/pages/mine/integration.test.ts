// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { writeCode } from './integration'

/**
 * The title holds a tag and a quote, the link an ampersand; unescaped, the img would become an
 * element of its own.
 */
const window = {
  title: '新品<img src=x onerror=alert(1)>"',
  link: 'https://a.com/open/h5?id=7&path=material-detail',
  appId: 'wx1',
  path: 'live/live?id=7',
}

it.each(['web', 'web_toolbar', 'wx_article'] as const)(
  'the code for %s is one link with the name as text',
  (kind) => {
    const page = new DOMParser().parseFromString(writeCode[kind](window), 'text/html')
    // Elements come in document order, so whatever the title's markup created would land in
    // others.
    const [link, ...others] = page.body.querySelectorAll('*')
    expect(others).toEqual([])
    expect(link.textContent).toBe(window.title)
    if (kind === 'wx_article') expect(link.getAttribute('data-miniprogram-path')).toBe(window.path)
    else expect(link.getAttribute('href')).toBe(window.link)
  },
)
