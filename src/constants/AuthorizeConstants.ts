import { BaseConstant } from '@/framework/BaseConstant'

/** The bits of a material's `ipermission` word. The gateway uses the same values. */
class Permission extends BaseConstant {
  static readonly B_READ = new BaseConstant('B_READ', 1, '查看')
  static readonly B_SHARE = new BaseConstant('B_SHARE', 2, '成员分享')
  static readonly C_SHARE = new BaseConstant('C_SHARE', 4, '客户分享')
  static readonly B_EDIT_CONTENT = new BaseConstant('B_EDIT_CONTENT', 8, '编辑内容')
  static readonly B_EDIT_SCOPE = new BaseConstant('B_EDIT_SCOPE', 16, '编辑公开范围')
  static readonly B_DEL = new BaseConstant('B_DEL', 32, '删除')
  static readonly ROOT = new BaseConstant('ROOT', 64, '管理员')
}

export const AuthorizeConstants = { Permission }
