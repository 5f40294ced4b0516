import { addOverlay } from '../layer/overlay'
import VyAlert from './VyAlert.vue'

type Alert = InstanceType<typeof VyAlert>

/** Shows a message with buttons. `callback` gets the index of the tapped one. */
export function $alert(
  text?: string,
  btns?: string[],
  callback?: (index: number) => void,
  title?: string,
  isLarge?: boolean,
): Alert {
  const alert = addOverlay<Alert>(VyAlert, { text, btns, callback, title, isLarge })
  alert.show()
  return alert
}
