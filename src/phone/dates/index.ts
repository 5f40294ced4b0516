import { showLayer } from '../layers/layers'

async function pick(props: { isTime: boolean; start: Date }): Promise<string | undefined> {
  const chosen = await showLayer<string[]>(() => import('./DateSheet.vue'), props)
  return chosen?.join(props.isTime ? ':' : '-')
}

/** Resolves with the day as "YYYY-MM-DD", without a value when the person cancels. */
export function pickDay(start = new Date()): Promise<string | undefined> {
  return pick({ isTime: false, start })
}

/** Resolves with the time as "HH:mm:ss", without a value when the person cancels. */
export async function pickTime(): Promise<string | undefined> {
  const time = await pick({ isTime: true, start: new Date() })
  return time && `${time}:00`
}
