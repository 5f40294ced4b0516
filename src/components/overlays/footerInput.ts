import { addOverlay } from '../layer/overlay'
import VyFooterInput from './VyFooterInput.vue'

type FooterInput = InstanceType<typeof VyFooterInput>

/** Asks for one text in a bar at the bottom. `callback` gets it when the person confirms. */
export function $footerinput(
  defaultVal?: string,
  callback?: (text: string) => void,
  placeholder?: string,
  type?: string,
): FooterInput {
  const state = { defaultVal: defaultVal || '', callback, placeholder, type }
  const bar = addOverlay<FooterInput>(VyFooterInput, state)
  bar.show()
  return bar
}
