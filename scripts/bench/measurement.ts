/** One row of the table that the bench prints. */
export interface Measurement {
  name: string
  value: string
}
