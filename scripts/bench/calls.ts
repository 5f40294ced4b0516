import { median } from './median'

const ROUNDS = 15

export type Call = () => Promise<{ success: boolean }>

/** The median time of a gateway call, in ms. */
export async function timeOf(call: Call): Promise<number> {
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    const start = performance.now()
    if (!(await call()).success) throw new Error('The gateway refused the call.')
    times.push(performance.now() - start)
  }
  return median(times)
}
