const [SHORTEST, LONGEST] = [2000, 30_000]

/** For a picture's `error`: one that got lost follows once the network is back, which no browser does by itself. */
export function fetchAgain({ target }: Event) {
  const picture = target as HTMLImageElement
  const { src, dataset } = picture
  const pause = Math.min(LONGEST, Number(dataset.pause ?? SHORTEST))
  dataset.pause = `${2 * pause}`
  setTimeout(() => {
    if (picture.isConnected && picture.src === src) picture.src = src
  }, pause)
}
