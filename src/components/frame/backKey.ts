const holders: (() => void)[] = []

const onPress = () => holders.at(-1)!()

/** The phone tells a web view of its back key by the event "backbutton". Answers the function that lets go. */
export function holdBackKey(action: () => void): () => void {
  const holder = () => action()
  if (holders.push(holder) === 1) document.addEventListener('backbutton', onPress)
  return () => {
    const index = holders.indexOf(holder)
    if (index < 0) return
    holders.splice(index, 1)
    if (holders.length === 0) document.removeEventListener('backbutton', onPress)
  }
}
