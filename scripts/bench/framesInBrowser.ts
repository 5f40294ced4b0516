// Runs in the browser.

let frames: number[] = []
let request = 0

function note(time: number) {
  frames.push(time)
  request = requestAnimationFrame(note)
}

export function noteFrames() {
  cancelAnimationFrame(request)
  frames = []
  request = requestAnimationFrame(note)
}

/** How long each frame took since then, in ms. */
export const frameTimes = () => frames.slice(1).map((time, index) => time - frames[index])
