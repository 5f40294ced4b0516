// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { MaterialMusic } from './MaterialMusic'

/**
 * Looks the element up anew at each call, because every test ends by emptying the body.
 */
const player = () => document.querySelector('audio')!
const settled = () => new Promise((resolve) => setTimeout(resolve))

afterEach(() => {
  vi.restoreAllMocks()
  document.body.replaceChildren()
})

it('has one player for the whole document, on which the latest address counts', () => {
  // Closing must not create a player where none exists.
  MaterialMusic.closeAudio()
  expect(player()).toBeNull()
  expect(new MaterialMusic().hasSrc()).toBe(false)
  new MaterialMusic('a.mp3')
  const second = new MaterialMusic('b.mp3')
  expect(document.querySelectorAll('audio')).toHaveLength(1)
  expect(player().getAttribute('src')).toBe('b.mp3')
  expect(new MaterialMusic().hasSrc()).toBe(true)
  second.clear()
  expect(second.hasSrc()).toBe(false)
})

it.each([
  ['starts at the next tap', false, 2],
  ['stays silent when the page has been left', true, 1],
])('music that the browser refuses %s', async (_case, isLeft, plays) => {
  const refusal = Object.assign(new Error(), { name: 'NotAllowedError' })
  // Only the first attempt is refused; later ones succeed.
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockRejectedValueOnce(refusal).mockResolvedValue()
  const music = new MaterialMusic('a.mp3')
  music.play()
  if (isLeft) music.pause()
  await settled()
  document.body.click()
  // The second tap must not start the music again: the refused attempt and one retry make 2. After
  // a pause there is no retry, which leaves 1.
  document.body.click()
  expect(play).toHaveBeenCalledTimes(plays)
})

it('draws a track as long as the music', () => {
  const context = { fillRect: vi.fn(), clearRect() {} }
  const canvas = Object.assign(document.createElement('canvas'), { getContext: () => context })
  const music = new MaterialMusic('a.mp3')
  vi.spyOn(music, 'getDuration').mockReturnValue(30)
  music.createMusicView(canvas)
  player().dispatchEvent(new Event('canplay'))
  // 30 seconds at 20 pixels each make 600. Bars start every 25 pixels, so there are 24 of them,
  // the last at 575.
  expect(canvas.width).toBe(600)
  expect(context.fillRect.mock.calls.map(([x]) => x)).toEqual(
    Array.from({ length: 24 }, (_, bar) => bar * 25),
  )
  // Ends the interval that `canplay` started, which would otherwise run on after the test.
  music.clear()
})
