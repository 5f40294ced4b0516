import type { ComponentPublicInstance } from 'vue'
import type { UserRelationDTO } from '@/services/contactRecords'
import type { ContactGroup } from '@/services/customer/ContactGroups'

type Host = Pick<
  ComponentPublicInstance,
  'callEvent' | 'const' | 'errorText' | 'failureText' | 'service' | 'ui'
>

/** The row that was tapped has come to rest by then. */
const QUESTION_DELAY = 50

const running = new Set<string>()

/** While the same change is on its way, a second tap does nothing. */
async function once(name: string, change: () => Promise<boolean>): Promise<boolean> {
  if (running.has(name)) return false
  running.add(name)
  try {
    return await change()
  } finally {
    running.delete(name)
  }
}

async function isConfirmed({ ui }: Host, question: string): Promise<boolean> {
  await new Promise((resolve) => setTimeout(resolve, QUESTION_DELAY))
  return ui.isConfirmed(question)
}

async function remove(host: Host, question: string, request: () => Promise<unknown>): Promise<boolean> {
  if (!(await isConfirmed(host, question))) return false
  try {
    await request()
  } catch (failure) {
    host.ui.toast(host.errorText(failure))
    return false
  }
  host.ui.toast('删除成功！', 'success')
  host.callEvent('reloadLinkmanList')
  return true
}

/** Asks first. Answers whether he is gone; the person has been told. */
export const removeContact = (host: Host, uid: number, question = '是否真的删除该联系人？') =>
  once(`remove ${uid}`, () => remove(host, question, () => host.service.customer.removeContact(uid)))

/** The same for a group of contacts, which has to be empty. */
export const removeGroup = (host: Host, { id, memberNum }: ContactGroup) =>
  once(`remove group ${id}`, async () => {
    if (!memberNum) return remove(host, '是否真的删除该组？', () => host.service.customer.delContactGroup(id))
    await host.ui.alert('请先将组内所有联系人移除')
    return false
  })

/** Follows somebody or, after a question, no longer. His row shows it. */
export function toggleFollow(host: Host, row: UserRelationDTO): Promise<boolean> {
  const { customer } = host.service
  const { FOLLOW } = host.const.userRelation.Attribute
  const isFollow = !row.isFollow
  return once(`follow ${row.to_id}`, async () => {
    if (!isFollow && !(await isConfirmed(host, '是否取消关注TA？'))) return false
    try {
      await (isFollow ? customer.addFollow(row.id) : customer.removeFollow(row.id))
    } catch (failure) {
      console.error('follow', failure)
      void host.ui.alert(host.failureText(isFollow ? '关注失败' : '取消关注失败'))
      return false
    }
    row.isFollow = isFollow
    row.attribute = isFollow ? FOLLOW.addAttr(row.attribute) : FOLLOW.removeAttr(row.attribute)
    host.ui.toast(isFollow ? '关注成功' : '取消关注成功')
    host.callEvent('reloadLinkmanList')
    return true
  })
}
