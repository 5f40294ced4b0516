import type { Material, User } from '@/framework/records'

/** The mail service puts the link that opens the material in its place. */
const LINK = '${MATERIAL_EXTRACT_URL}'
const MEGABYTE = 1024 * 1024

const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
}
const escape = (text: unknown) => String(text ?? '').replace(/[&<>"']/g, (character) => ENTITIES[character])

const box = (style: string, ...content: string[]) => `<div style="${style}">${content.join('')}</div>`

/**
 * A material and who shares it, as HTML for a mail, which needs full addresses of pictures. Mail programs know no style sheet of ours, so all styles stand
 * in the elements, in pixels for a screen 375 wide.
 */
export function emailCard(material: Partial<Material>, user: Partial<User>, label: string): string {
  const { cover, name, size = 0 } = material
  const face = box(
    `position:relative;width:147px;height:207.9px;margin:0 auto;overflow:hidden;background:#ddd center/cover no-repeat;${
      cover ? `background-image:url('${escape(addressInStyle(cover))}')` : ''
    }`,
    cover ? '' : box('padding-top:80px;text-align:center;color:#777', 'NO COVER<br>暂无封面'),
    box(
      'position:absolute;left:0;right:0;bottom:0;height:60px;background:linear-gradient(rgba(255,255,255,0),#fff)',
    ),
    box(
      'position:absolute;left:6px;right:6px;bottom:4px;overflow-wrap:anywhere',
      `<b>${escape(name)}</b><br>${(size / MEGABYTE).toFixed(2)}M`,
    ),
  )
  const lines = [
    ['MOBILE 手机：', user.mobile],
    ['EMAIL 邮箱：', user.email],
    ['COMPANY 公司：', user.company],
    ['ADDRESS 地址：', user.address],
  ].flatMap(([title, value]) => (value ? `${title}${escape(value)}` : []))
  const manager = box(
    'position:relative;box-sizing:border-box;min-height:60px;margin-top:8px;padding:8px;background:#fff;overflow-wrap:anywhere',
    user.avatar
      ? `<img src="${escape(user.avatar)}" alt="" style="float:right;width:30px;height:30px;border-radius:50%;object-fit:cover">`
      : '',
    `<b style="font-size:13px">${escape(user.name)}</b> ${escape(user.job)}`,
    box('clear:both;padding-top:6px', lines.join('<br>')),
  )
  const anchor = (style: string, content: string) =>
    `<a href="${LINK}" style="text-decoration:none;${style}">${content}</a>`
  const button = anchor('color:#fff', escape(label))
  return (
    anchor(
      'display:block;padding:16px 0 0;background:#efefef;color:#333;font:11px/1.5 sans-serif',
      box('width:176px;margin:0 auto', box('padding:14px 0;background:#fff', face), manager),
    ) +
    box(
      'padding:12px 0 16px;background:#efefef;font:13px/36px sans-serif;text-align:center',
      box('width:176px;margin:0 auto;background:#7cb0fa;border-radius:4px', button),
    )
  )
}

/** What is encoded already stays as it is. */
const addressInStyle = (address: string) =>
  encodeURI(address)
    .replaceAll('%25', '%')
    .replace(/['()]/g, (character) => `%${character.charCodeAt(0).toString(16)}`)
