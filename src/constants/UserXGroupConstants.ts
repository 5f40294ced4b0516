import { BaseConstant } from '@/framework/BaseConstant'

/** The role of a membership. Outside members and fans share one value. */
class Type extends BaseConstant {
  static readonly ADMIN = new BaseConstant('ADMIN', 1, '负责人')
  static readonly MEMBER = new BaseConstant('MEMBER', 2, '成员')
  static readonly OUT_MEMBER = new BaseConstant('OUT_MEMBER', 3, '外部成员（如联系人）')
  static readonly FANS = new BaseConstant('FANS', 3, '粉丝')
}

export const UserXGroupConstants = { Type }
