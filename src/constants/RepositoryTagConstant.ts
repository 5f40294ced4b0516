import { BaseConstant } from '@/framework/BaseConstant'

/** The kind of a media-library tag. `desc` is the kind's field in queries and, with an "s", in search answers. */
class Type extends BaseConstant {
  static readonly SCENE = new BaseConstant('SCENE', 1, '场景', 'sceneTag')
  static readonly FACE = new BaseConstant('FACE', 2, '人物', 'faceTag')
  static readonly LOCATION = new BaseConstant('LOCATION', 3, '地点', 'locationTag')
  static readonly CUSTOM = new BaseConstant('CUSTOM', 4, '标签', 'tag')
  static readonly MOMENT = new BaseConstant('MOMENT', 8, '时刻', 'momentTag')
  static readonly CREATOR = new BaseConstant('CREATOR', 6, '创建者', 'creator')
}

export const RepositoryTagConstant = { Type }
