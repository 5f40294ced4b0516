/** Tells once a second how many are left, down to 0. Answers the function that stops it. */
export function countDown(seconds: number, onSecond: (left: number) => void): () => void {
  let left = seconds
  const timer = setInterval(() => {
    left--
    if (left <= 0) clearInterval(timer)
    onSecond(left)
  }, 1000)
  return () => clearInterval(timer)
}
