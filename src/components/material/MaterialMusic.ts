import { designPixels } from '../program'
import { pauseMedia, playMedia } from './media'

const PIXELS_PER_SECOND = 20
const BAR = 15
const BAR_STEP = 25
const BAR_COLOR = '#acacac'
const MOVE = 1000

const findPlayer = () => document.querySelector('audio')

/** Plays background music. All instances share the document's one audio element, so only one track sounds. */
export class MaterialMusic {
  private readonly player: HTMLAudioElement
  private canvas?: HTMLCanvasElement
  private moving?: number
  /** What played, and where, when another page came to the front. */
  private rested?: { src: string; time: number }

  constructor(
    music = '',
    /** The unit in which the track view moves. */
    private readonly toLength = designPixels,
  ) {
    this.player = findPlayer() ?? document.body.appendChild(document.createElement('audio'))
    if (music) this.player.src = music
  }

  static closeAudio(): void {
    const player = findPlayer()
    if (player) pauseMedia(player)
  }

  setSrc(src: string, isLooping = false): void {
    this.player.src = src
    this.player.loop = isLooping
    this.play()
  }

  hasSrc(): boolean {
    return !!this.player.getAttribute('src')
  }

  play(): void {
    if (this.hasSrc()) void playMedia(this.player)
  }

  pause(): void {
    pauseMedia(this.player)
  }

  /** Leaves the player to other pages. */
  rest(): void {
    const { player } = this
    this.rested = { src: player.getAttribute('src') ?? '', time: player.currentTime }
    this.pause()
  }

  /** Takes the player back and plays on from where it rested. */
  goOn(): void {
    const { player, rested } = this
    if (!rested?.src) return
    if (player.getAttribute('src') !== rested.src) {
      player.src = rested.src
      player.currentTime = rested.time
    }
    this.play()
  }

  isPlaying(): boolean {
    return !this.player.paused
  }

  /** Tells when the music starts and stops, by itself too. Answers the function that ends it. */
  follow(onChange: (isPlaying: boolean) => void): () => void {
    const tell = () => onChange(this.isPlaying())
    const events = ['play', 'pause', 'emptied']
    for (const event of events) this.player.addEventListener(event, tell)
    return () => events.forEach((event) => this.player.removeEventListener(event, tell))
  }

  isMute(): boolean {
    return this.player.muted
  }

  setOrCancelMute(): void {
    this.player.muted = !this.player.muted
  }

  /** From 0 to 1. */
  setAudioVolume(volume: number): void {
    this.player.volume = volume
  }

  clear(): void {
    this.pause()
    this.player.removeAttribute('src')
    clearInterval(this.moving)
    const { canvas } = this
    canvas?.getContext('2d')?.clearRect(0, 0, canvas.width, canvas.height)
  }

  /** In seconds. */
  getDuration(): number {
    return this.player.duration
  }

  getOffsetByTime(seconds: number): number {
    return PIXELS_PER_SECOND * seconds
  }

  getWidthByTime(): number {
    return this.getOffsetByTime(this.getDuration())
  }

  getOffsetByCurrTime(): number {
    return this.getOffsetByTime(this.player.currentTime)
  }

  /** Draws a strip of bars, as long as the track, that moves to the left while the music plays. */
  createMusicView(canvas?: HTMLCanvasElement | null): void {
    if (!canvas) return
    this.canvas = canvas
    this.player.oncanplay = () => {
      canvas.width = this.getWidthByTime()
      createRects(canvas)
      this.addMusicProcessListener(canvas)
    }
  }

  private addMusicProcessListener(canvas: HTMLCanvasElement): void {
    clearInterval(this.moving)
    this.moving = window.setInterval(() => {
      const ratio = canvas.clientWidth / this.getWidthByTime()
      canvas.style.transition = `transform ${MOVE}ms linear`
      canvas.style.transform = `translateX(${this.toLength(-ratio * this.getOffsetByCurrTime())})`
    }, MOVE)
  }
}

function createRects(canvas: HTMLCanvasElement): void {
  const context = canvas.getContext('2d')!
  context.fillStyle = BAR_COLOR
  for (let x = 0; x < canvas.width; x += BAR_STEP) {
    const height = Math.random() * canvas.height
    context.fillRect(x, canvas.height - height, BAR, height)
  }
}
