/** How long readers stay on a page, from the shortest: up to `seconds` it has the colour. */
export const DWELL_BANDS = [
  { from: 0, seconds: 5, color: '#0EAD7A' },
  { from: 5, seconds: 30, color: '#FF9D02' },
  { from: 30, seconds: 60, color: '#FC6433' },
  { from: 60, seconds: Infinity, color: '#FF0306' },
]

/** None for what is no number. */
export const dwellColor = (time: number) => DWELL_BANDS.find(({ seconds }) => time <= seconds)?.color
