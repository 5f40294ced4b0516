/** The music of a page of markup. Without an audio element in it, nothing happens. */
export class EditorMusicComponent {
  private found?: { audio: HTMLAudioElement | null }

  constructor(readonly element: HTMLElement) {}

  private get audio(): HTMLAudioElement | null {
    this.found ??= { audio: this.element.querySelector('audio') }
    return this.found.audio
  }

  setSrc(address: string): void {
    if (this.audio) this.audio.src = address
    this.play()
  }

  hasSrc(): boolean {
    return !!this.audio?.getAttribute('src')
  }

  /** From 0 to 1. */
  setAudioVolume(volume: number): void {
    if (this.audio) this.audio.volume = volume
  }

  isMute(): boolean {
    return this.audio?.muted ?? false
  }

  setOrCancelMute(): void {
    if (this.audio) this.audio.muted = !this.audio.muted
  }

  play(): void {
    // A browser refuses to play before the first touch, or when a pause comes in between.
    if (this.hasSrc()) this.audio!.play().catch(() => {})
  }

  pause(): void {
    this.audio?.pause()
  }
}
