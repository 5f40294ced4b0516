import { changeWord } from '@/components/changeWord'
import type { AttributeWord } from '@/framework/BaseConstant'
import type { UserGroup } from '@/framework/records'
import type { Registries } from '@/framework/registries'
import type { HomeShareParams, Popcorn } from '@/services/UserService'

/** The upload mode in which others with a code count among the members. */
export const CODE_MODE = 3

/** Who may upload into a group's shared space. */
export const UPLOAD_MODES = [
  { value: 1, label: '仅限管理员上传' },
  { value: 2, label: '成员可上传' },
  { value: CODE_MODE, label: '限时上传码上传', description: '除成员外也允许他人在时限内上传' },
]

/** How long an upload code is good for, in seconds. */
export const VALIDITIES = [
  { value: 7200, label: '2小时' },
  { value: 86_400, label: '1天' },
  { value: 172_800, label: '2天' },
]

/** The validity that was chosen for a code. One that doesn't say is told by its lifetime, less the clocks' difference. */
export function validityOf({ popcornParams, abateTime = 0, cdate = 0 }: Popcorn): number {
  const { time } = popcornParams
  if (time) return Number(time)
  const span = (abateTime - cdate) / 1000
  return (VALIDITIES.find(({ value }) => Math.trunc(value / span) === 1) ?? VALIDITIES[0]).value
}

type Page = Pick<Registries, 'service' | 'const'>

/** Changes some flags of a group as it is stored now, and resolves with its new word. */
export function changeAttribute(
  { service }: Page,
  id: number,
  change: (word: AttributeWord) => number,
): Promise<number> {
  const { userGroup } = service
  const read = async () => {
    const group = await userGroup.getGroup(id)
    if (!group) throw { errorMessage: '群组不存在' }
    return group
  }
  return changeWord(read, change, (attribute) => userGroup.updateUserGroup({ id, attribute }))
}

/** Stores who may upload into a group's shared space. For the mode with a code it makes one, or renews the present one. */
export async function saveUploadMode(
  page: Page,
  group: UserGroup,
  mode: number,
  params: HomeShareParams,
): Promise<number> {
  if (mode === CODE_MODE) await renewCode(page, group, params)
  const { Attribute } = page.const.userGroup
  return changeAttribute(page, group.id, (word) => Attribute.setRepoUploadRadioValue(mode, word))
}

async function renewCode({ service }: Page, { id, ownerId }: UserGroup, params: HomeShareParams) {
  const { user } = service
  const code = await user.getHomeSharePopcorn(ownerId, id)
  const popcornParams = { ...(code.id && code.popcornParams), ...params, groupId: id }
  const abateTime = Date.now() + 1000 * (params.time ?? VALIDITIES[0].value)
  if (code.id) await user.editPopcorn(code.id, { abateTime, popcornParams })
  else await user.createHomeSharePopcorn(ownerId, abateTime, popcornParams)
}
