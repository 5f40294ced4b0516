// Runs in the browser.

const frames: number[] = []

function note(time: number) {
  frames.push(time)
  requestAnimationFrame(note)
}

export const noteFrames = () => void requestAnimationFrame(note)

/** How long each frame took since then, in ms. */
export const frameTimes = () => frames.slice(1).map((time, index) => time - frames[index])
