import { type AttributeWord, BaseConstant } from '@/framework/BaseConstant'

/** The kind of a group. */
class Type extends BaseConstant {
  static readonly COMPANY = new BaseConstant('COMPANY', 1, '公司组织')
  static readonly DEPARTMENT = new BaseConstant('DEPARTMENT', 11, '部门')
  static readonly BUSINESS_DEPARTMENT = new BaseConstant('BUSINESS_DEPARTMENT', 12, '业务部门')
  static readonly CUSTOM = new BaseConstant('CUSTOM', 13, '自定义')
  static readonly CONTACT = new BaseConstant('CONTACT', 16, '联系人')
  static readonly CUSTOMER = new BaseConstant('CUSTOMER', 18, '客户分组')
  static readonly INDIVIDUAL = new BaseConstant('INDIVIDUAL', 2, '个人组织')
  static readonly INDIVIDUAL_CONTACT = new BaseConstant('INDIVIDUAL_CONTACT', 21, '联系人')
  static readonly SOCIAL = new BaseConstant('SOCIAL', 3, '社交群组')

  static isGroupType(type: AttributeWord): boolean {
    const kind = Type.getByValue(type)
    return kind === Type.COMPANY || kind === Type.SOCIAL
  }

  static isRootOnlyOne(type: AttributeWord): boolean {
    const kind = Type.getByValue(type)
    return kind === Type.COMPANY || kind === Type.INDIVIDUAL
  }
}

/** The flags of a group's `attribute` word. The first three rows are kinds of groups, not single bits. */
class Attribute extends BaseConstant {
  static readonly COMPANY = new BaseConstant('COMPANY', 1, '公司组织')
  static readonly DEPARTMENT = new BaseConstant('DEPARTMENT', 11, '部门')
  static readonly BUSINESS_DEPARTMENT = new BaseConstant('BUSINESS_DEPARTMENT', 12, '业务部门')
  static readonly ORLITH_REPOSITORY_VIEW_MEMBER = new BaseConstant(
    'ORLITH_REPOSITORY_VIEW_MEMBER',
    2 ** 19,
    '共享空间，成员可见',
  )
  static readonly ORLITH_REPOSITORY_VIEW_CAPTCHA = new BaseConstant(
    'ORLITH_REPOSITORY_VIEW_CAPTCHA',
    2 ** 20,
    '共享空间，验证码可见',
  )
  static readonly ORLITH_REPOSITORY_UPLOAD_ADMIN = new BaseConstant(
    'ORLITH_REPOSITORY_UPLOAD_ADMIN',
    2 ** 23,
    '共享空间，仅管理员可上传',
  )
  static readonly ORLITH_REPOSITORY_UPLOAD_MEMBER = new BaseConstant(
    'ORLITH_REPOSITORY_UPLOAD_MEMBER',
    2 ** 24,
    '共享空间，成员可上传',
  )
  static readonly ORLITH_REPOSITORY_UPLOAD_CAPTCHA = new BaseConstant(
    'ORLITH_REPOSITORY_UPLOAD_CAPTCHA',
    2 ** 25,
    '共享空间，验证码上传',
  )
  static readonly ORLITH_MATERIAL_VIEW_MEMBER = new BaseConstant(
    'ORLITH_MATERIAL_VIEW_MEMBER',
    2 ** 28,
    '云媒体，仅成员可见',
  )

  /** Who uploads to the shared space: 1 administrators, 2 members, 3 members and whoever has a code. */
  static getRepoUploadRadioValue(word: AttributeWord): 1 | 2 | 3 {
    if (Attribute.ORLITH_REPOSITORY_UPLOAD_CAPTCHA.isAttrIn(word)) return 3
    return Attribute.ORLITH_REPOSITORY_UPLOAD_MEMBER.isAttrIn(word) ? 2 : 1
  }

  /** The word changed to hold that choice. */
  static setRepoUploadRadioValue(choice: number | string, word: AttributeWord): number {
    const {
      ORLITH_REPOSITORY_UPLOAD_ADMIN: admin,
      ORLITH_REPOSITORY_UPLOAD_MEMBER: member,
      ORLITH_REPOSITORY_UPLOAD_CAPTCHA: captcha,
    } = Attribute
    const cleared = admin.addAttr(member.removeAttr(captcha.removeAttr(word)))
    if (Number(choice) === 3) return captcha.addAttr(member.addAttr(cleared))
    return Number(choice) === 2 ? member.addAttr(cleared) : cleared
  }

  /** Who sees the shared space: 1 members, 2 everyone. */
  static getRepoViewRadioValue(word: AttributeWord): 1 | 2 {
    return Attribute.ORLITH_REPOSITORY_VIEW_MEMBER.isAttrIn(word) ? 1 : 2
  }

  /** The word changed to hold that choice. */
  static setRepoViewRadioValue(choice: number | string, word: AttributeWord): number {
    const member = Attribute.ORLITH_REPOSITORY_VIEW_MEMBER
    return Number(choice) === 1 ? member.addAttr(word) : member.removeAttr(word)
  }
}

export const UserGroupConstants = { Type, Attribute }
