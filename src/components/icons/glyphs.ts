/** The icons that screens name, each with the glyph of the icon set that draws it. Only these enter the build. */
export const glyphs: Record<string, string> = {
  'icon-yangceku-moren': 'library',
  'icon-yangceku-dianji': 'library-filled',
  'icon-leida': 'radar',
  'icon-tongxunlu-moren': 'address-book',
  'icon-tongxunlu-dianji': 'address-book',
  'icon-wode-moren': 'user',
  'icon-wode-dianji': 'user-filled',
  'icon-fanhui': 'chevron-left',
}
