const line = (data: string, width: number) =>
  `<path d="${data}" fill="none" stroke="#fff" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`

/** Ground and sign of the demo's groups. */
const signs: Record<string, [ground: string, sign: string]> = {
  // A roof over a young tree.
  qimu: [
    '#b5673f',
    line('M52 122L120 62L188 122', 13) +
      line('M120 184V122', 9) +
      '<path d="M120 150C92 150 82 134 82 116C106 116 120 128 120 150ZM120 136C148 136 158 120 158 102C134 102 120 114 120 136Z" fill="#fff"/>',
  ],
  // A doorway with light in it.
  studio: [
    '#5f7d63',
    line('M70 184V110A50 50 0 0 1 170 110V184', 12) +
      '<path d="M96 184V112A24 24 0 0 1 144 112V184Z" fill="#fff" fill-opacity="0.9"/>',
  ],
  // The rings of a trunk over water.
  haichuan: [
    '#4f7394',
    line('M64 132A56 56 0 0 1 176 132M86 132A34 34 0 0 1 154 132M108 132A12 12 0 0 1 132 132', 10) +
      line('M54 160Q76 146 98 160T142 160T186 160', 10),
  ],
  // Four stands that make one.
  fair: [
    '#c08a3a',
    [62, 126]
      .flatMap((x) =>
        [62, 126].map((y) => `<rect x="${x}" y="${y}" width="52" height="52" rx="10" fill="#fff"/>`),
      )
      .join(''),
  ],
  // Somebody who answers.
  support: [
    '#7cb0fa',
    '<path d="M78 62H162A22 22 0 0 1 184 84V134A22 22 0 0 1 162 156H124L88 186V156H78A22 22 0 0 1 56 134V84A22 22 0 0 1 78 62Z" fill="#fff"/>' +
      [92, 120, 148].map((x) => `<circle cx="${x}" cy="109" r="8" fill="#7cb0fa"/>`).join(''),
  ],
}

export const logoNames = Object.keys(signs)

export function drawLogo(name: string): string {
  const [ground, sign] = signs[name]
  return `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="240" viewBox="0 0 240 240"><rect width="240" height="240" fill="${ground}"/>${sign}</svg>`
}
