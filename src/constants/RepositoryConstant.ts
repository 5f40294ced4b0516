import { BaseConstant } from '@/framework/BaseConstant'

/** The kind of a media-library resource. */
class Type extends BaseConstant {
  static readonly PIC = new BaseConstant('PIC', 1, '图片')
  static readonly AUDIO = new BaseConstant('AUDIO', 2, '音频')
  static readonly VIDEO = new BaseConstant('VIDEO', 3, '视频')
}

export const RepositoryConstant = { Type }
