import { showLayer } from '../layers/layers'

async function pick(props: { isTime: boolean; start: Date }): Promise<string> {
  const chosen = await showLayer<string[]>(() => import('./DateSheet.vue'), props)
  // A person who cancels is not heard of again.
  return chosen ? chosen.join(props.isTime ? ':' : '-') : new Promise(() => {})
}

/** Resolves with the day as "YYYY-MM-DD". */
export function pickDay(start = new Date()): Promise<string> {
  return pick({ isTime: false, start })
}

/** Resolves with the time as "HH:mm:ss". */
export async function pickTime(): Promise<string> {
  return `${await pick({ isTime: true, start: new Date() })}:00`
}
