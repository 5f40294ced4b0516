import { type Component, defineAsyncComponent } from 'vue'
import { pageStack } from '@/phone/pages/pageStack'

const PAUSE = 1000

/**
 * A part that is fetched when it is first shown. Its host stays, so it is tried again until the network is back.
 * In the meantime another component may stand in its place.
 */
export const retriedPart = <Part extends Component>(
  load: () => Promise<{ default: Part }>,
  loadingComponent?: Component,
) =>
  defineAsyncComponent({
    loader: load,
    loadingComponent,
    onError: (_failure, retry) => setTimeout(retry, PAUSE),
  })

/** The same, together with what a program's first screen does without and the part may use. */
export const latePart = <Part extends Component>(load: () => Promise<{ default: Part }>) =>
  retriedPart(async () => {
    const [part] = await Promise.all([load(), pageStack.loadOthers()])
    return part
  })
