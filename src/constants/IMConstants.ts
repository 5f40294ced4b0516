import { BaseConstant } from '@/framework/BaseConstant'

/** The event of a message. Records carry the entry's name. */
class EventCode extends BaseConstant {
  static readonly CHAT = new BaseConstant('chat', 0, '普通对话')
  static readonly USER = new BaseConstant('user', 10, '用户相关')
  static readonly USER_FOLLOW = new BaseConstant('user.follow', 11, '用户关注')
  static readonly GROUP = new BaseConstant('group', 20, '用户相关')
  static readonly GROUP_FOLLOW = new BaseConstant('group.follow', 21, '企业/社群关注')
  static readonly SPECIMEN = new BaseConstant('specimen', 30, '样册相关')
  static readonly SPECIMEN_COMMENT = new BaseConstant('specimen.comment', 31, '样册留言/回复')
  static readonly SPECIMEN_FAVORITE = new BaseConstant('specimen.favorite', 33, '样册收藏')
  static readonly SPECIMEN_SHARE = new BaseConstant('specimen.share', 34, '样册分享')
  static readonly SPECIMEN_VIEW = new BaseConstant('specimen.view', 35, '样册浏览')
  static readonly SPECIMEN_DOWNLOAD = new BaseConstant('specimen.download', 36, '样册下载')
  static readonly MKT_ACTIVITIES = new BaseConstant('activity', 40, '活动')
  static readonly MKT_ACTIVITIES_VIEW = new BaseConstant('activity.view', 41, '专题活动浏览')
  static readonly MKT_ACTIVITIES_SHARE = new BaseConstant('activity.share', 42, '专题活动分享')
  static readonly FEEDS = new BaseConstant('feeds', 50, 'feeds')
  static readonly FEEDS_VIEW = new BaseConstant('feeds.view', 51, 'feeds活动浏览')
  static readonly FEEDS_SHARE = new BaseConstant('feeds.share', 52, 'feeds活动分享')
  static readonly LOGS = new BaseConstant('logs', 90, '日志记录')
  static readonly LOGS_REMARK = new BaseConstant('logs.remark', 91, '客户跟踪备注')

  /** The events that belong to a conversation; all others are tracks that a customer leaves. */
  static getChatEventCodes(): string[] {
    return [EventCode.CHAT.name(), EventCode.SPECIMEN_COMMENT.name()]
  }
}

/** The form of a message's body. */
class MsgType extends BaseConstant {
  static readonly TEXT = new BaseConstant('text', 1, '文本消息')
  static readonly IMAGE = new BaseConstant('image', 2, '图片消息')
  static readonly AUDIO = new BaseConstant('audio', 3, '语音消息')
  static readonly VIDEO = new BaseConstant('video', 4, '视频消息')
  static readonly FILE = new BaseConstant('file', 5, '文件消息')
  static readonly CUSTOM = new BaseConstant('custom', 6, '自定义消息')
  static readonly GEO = new BaseConstant('geo', 7, '地理位置消息')
  static readonly SPECIMEN = new BaseConstant('specimen', 10, '样册')
}

/** The side from which a conversation is read. */
class Scene extends BaseConstant {
  static readonly CONSUMER = new BaseConstant('CONSUMER', 1, '样册')
  static readonly CUSTOMER_SERVICE = new BaseConstant('CUSTOMER_SERVICE', 2, '样册')
}

class Flow extends BaseConstant {
  static readonly IN = new BaseConstant('in', 1, '收到消息')
  static readonly OUT = new BaseConstant('out', 2, '发出的消息')
}

/** The business object that a message is about. Records carry the entry's value. */
class BizType extends BaseConstant {
  static readonly USER = new BaseConstant('user', 10, '用户相关')
  static readonly GROUP = new BaseConstant('group', 20, '用户相关')
  static readonly SPECIMEN = new BaseConstant('specimen', 30, '样册相关')
  static readonly MKT_ACTIVITIES = new BaseConstant('activity', 40, '活动')
  static readonly FEEDS = new BaseConstant('feeds', 50, 'feeds')
  static readonly LOGS = new BaseConstant('logs', 90, '日志记录')
}

/** Where a business object comes from. Both sources share one value. */
class BizSource extends BaseConstant {
  static readonly SPECIMEN = new BaseConstant('specimen', 0, '样册')
  static readonly PROGRAM = new BaseConstant('program', 0, '演播厅/节目')
}

class Status extends BaseConstant {
  static readonly DEFAULT = new BaseConstant('DEFAULT', 0, '有效')
  static readonly READED = new BaseConstant('READED', 1, '已读')
  static readonly DEL = new BaseConstant('DEL', -1, '删除')
}

/** Where the conversation page was opened from. */
class Entry extends BaseConstant {
  static readonly SESSION_LIST = new BaseConstant('SESSION_LIST', 1, '会话列表入口')
  static readonly LINKMAN = new BaseConstant('LINKMAN', 2, '通讯录入口')
  static readonly SPECIMEN = new BaseConstant('SPECIMEN', 3, '样册留言入口')
  static readonly PROGRAM = new BaseConstant('PROGRAM', 4, '演播厅入口')
}

export const IMConstants = { EventCode, MsgType, Scene, Flow, BizType, BizSource, Status, Entry }
