import type { ComponentPublicInstance } from 'vue'

/** What is wrong with the text of a field. Nothing when it can be stored. */
export function textFault(
  { util: { helper } }: Pick<ComponentPublicInstance, 'util'>,
  text: string,
  { label, kind }: { label: string; kind?: string },
): string | undefined {
  if (!text) return `请输入${label}`
  if (kind === 'phone' && !helper.isMobile(text) && !helper.isTel(text)) return '号码格式错误！'
  if (kind === 'email' && !helper.isEmail(text)) return '邮箱格式错误！'
  return undefined
}
