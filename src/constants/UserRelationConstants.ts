import { BaseConstant } from '@/framework/BaseConstant'

/** What one user (`user_id`) holds of another (`to_uid`). `cname` is no label here but the text "1" or "0". */
class Attribute extends BaseConstant {
  static readonly CUSTOMER = new BaseConstant('CUSTOMER', 1, '1', 'user_id拥有to_uid这个客户')
  static readonly MEMBER = new BaseConstant('MEMBER', 2, '1', 'user_id拥有to_uid这个会员')
  static readonly PROVIDE = new BaseConstant('PROVIDE', 4, '1', 'user_id为to_uid供货')
  static readonly DISTRIBUTE = new BaseConstant('DISTRIBUTE', 8, '1', 'user_id直销to_uid商品')
  static readonly PROXY_DISTRIBUTE = new BaseConstant('PROXY_DISTRIBUTE', 16, '1', 'user_id分销to_uid商品')
  static readonly FOLLOW = new BaseConstant('FOLLOW', 32, '1', 'user_id关注to_uid')
  static readonly FAVORITE = new BaseConstant('FAVORITE', 2 ** 16, '0', 'user_id收藏to_uid店铺')
  static readonly CONTACT = new BaseConstant('CONTACT', 2 ** 17, '0', 'user_id添加to_uid这个联系人')
  static readonly EMPLOY = new BaseConstant('EMPLOY', 2 ** 18, '0', 'user_id雇佣to_uid这个员工')
}

export const UserRelationConstants = { Attribute }
