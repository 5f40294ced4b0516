import type { Popcorn } from '@/services/UserService'

/** Who may upload into a group's shared space. */
export const UPLOAD_MODES = [
  { value: 1, label: '仅限管理员上传' },
  { value: 2, label: '成员可上传' },
  { value: 3, label: '限时上传码上传', description: '除成员外也允许他人在时限内上传' },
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
