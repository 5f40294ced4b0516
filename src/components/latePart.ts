import { type Component, defineAsyncComponent } from 'vue'

const PAUSE = 1000

/** A part that is fetched when it is first shown. Its host stays, so it is tried again until the network is back. */
export const latePart = <Part extends Component>(load: () => Promise<{ default: Part }>) =>
  defineAsyncComponent({
    loader: load,
    onError: (_failure, retry) => setTimeout(retry, PAUSE),
  })
