import { displayOf, materialA4, materialFull, type PageSize } from '@/design/sizes'
import { type AttributeWord, BaseConstant } from '@/framework/BaseConstant'

/** The flags of a material's `attribute` word. */
class Attribute extends BaseConstant {
  static readonly EXTRACT_MAIL = new BaseConstant('EXTRACT_MAIL', 1, '邮箱提取')
  static readonly EXTRACT_MOBILE = new BaseConstant('EXTRACT_MOBILE', 2, '手机号提取')
  static readonly EXTRACT_COND_NAME = new BaseConstant('EXTRACT_COND_NAME', 2 ** 8, '提取姓名必填')
  static readonly EXTRACT_COND_COMPANY = new BaseConstant('EXTRACT_COND_COMPANY', 2 ** 9, '提取公司必填')
  static readonly EXTRACT_COND_ADDR = new BaseConstant('EXTRACT_COND_ADDR', 2 ** 10, '提取地址必填')
  static readonly EXTRACT_COND_INDUSTRY = new BaseConstant('EXTRACT_COND_INDUSTRY', 2 ** 11, '提取行业必填')
  static readonly EXTRACT_COND_WXUSERAUTH = new BaseConstant(
    'EXTRACT_COND_WXUSERAUTH',
    2 ** 12,
    '微信用户授权（非静默授权）',
  )
  static readonly EXTRACT_COND_VALID = new BaseConstant('EXTRACT_COND_VALID', 2 ** 19, '提取条件生效')
  static readonly COPYABLE = new BaseConstant('COPYABLE', 2 ** 20, '允许被复制')
  static readonly VIEW_FULL_SCREEN_ANIMATION = new BaseConstant(
    'VIEW_FULL_SCREEN_ANIMATION',
    2 ** 23,
    '全屏动效',
  )
  static readonly VIEW_3D = new BaseConstant('VIEW_3D', 2 ** 24, '3d电子书')
  static readonly VIEW_FULL_SCREEN = new BaseConstant('VIEW_FULL_SCREEN', 2 ** 25, '全屏侧滑')
  static readonly VIEW_ORIGIN = new BaseConstant('VIEW_ORIGIN', 2 ** 26, '原图展示')
  static readonly VIEW_LIVE = new BaseConstant('VIEW_LIVE', 2 ** 27, '直播展示')
  /** The absence of the other views, so it is "in" every word. */
  static readonly VIEW_A4 = new BaseConstant('VIEW_A4', 0, 'A4平铺')
  static readonly WITHOUT_COVER = new BaseConstant('WITHOUT_COVER', 2 ** 32, '封面未生成')
  static readonly AUTO_CREATE = new BaseConstant('AUTO_CREATE', 2 ** 33, '由公开资料生成')

  /** The word without a view mode. The live display is no view mode and stays. */
  static clearViewAttr(word: AttributeWord): number {
    const { VIEW_ORIGIN, VIEW_FULL_SCREEN, VIEW_3D, VIEW_FULL_SCREEN_ANIMATION } = Attribute
    const still = VIEW_3D.removeAttr(VIEW_FULL_SCREEN.removeAttr(VIEW_ORIGIN.removeAttr(word)))
    return VIEW_FULL_SCREEN_ANIMATION.removeAttr(still)
  }

  /** The view mode set in the word, null for the A4 view. */
  static getViewAttr(word: AttributeWord): BaseConstant | null {
    const { VIEW_FULL_SCREEN_ANIMATION, VIEW_3D, VIEW_FULL_SCREEN, VIEW_ORIGIN } = Attribute
    const views = [VIEW_FULL_SCREEN_ANIMATION, VIEW_3D, VIEW_FULL_SCREEN, VIEW_ORIGIN]
    return views.find((view) => view.isAttrIn(word)) ?? null
  }

  /** The size of a design's pages. */
  static getPageSize(word: AttributeWord): PageSize {
    return Attribute.VIEW_FULL_SCREEN.isAttrIn(word) ? materialFull : materialA4
  }

  /** The word of a design whose pages get this size. */
  static withPageSize(word: AttributeWord, size: PageSize): number {
    const { VIEW_FULL_SCREEN } = Attribute
    const isFull = displayOf(size) === 'VIEW_FULL_SCREEN'
    return isFull ? VIEW_FULL_SCREEN.addAttr(word) : VIEW_FULL_SCREEN.removeAttr(word)
  }
}

class Scope extends BaseConstant {
  static readonly PUBLIC = new BaseConstant('PUBLIC', 1, '公开')
  static readonly PROTECTED = new BaseConstant('PROTECTED', 2, '有条件公开')
  static readonly AUTHORIZE = new BaseConstant('AUTHORIZE', 3, '部分公开')
  static readonly PRIVATE = new BaseConstant('PRIVATE', 4, '私有')
}

class OwnerType extends BaseConstant {
  static readonly USER = new BaseConstant('USER', 1, '个人用户')
  static readonly GROUP = new BaseConstant('GROUP', 2, '组织')
}

class Status extends BaseConstant {
  static readonly DEFAULT = new BaseConstant('DEFAULT', 0, '默认(上传中,草稿)')
  static readonly DISPLAY = new BaseConstant('DISPLAY', 1, '显示')
  static readonly HIDE = new BaseConstant('HIDE', 2, '隐藏')
  static readonly CONVERTED = new BaseConstant('CONVERTED', 9, '已转换')
  static readonly DEL = new BaseConstant('DEL', -1, '删除')
}

export const MaterialConstants = { Attribute, Scope, OwnerType, Status }
