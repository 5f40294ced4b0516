export const user = {
  /** The group under which a message of that kind is listed. */
  messageTypes: {
    'material.view': '系统消息',
    'material.favorite': '系统消息',
    'material.share': '系统消息',
    'material.download': '系统消息',
    'material.comment': '客户留言',
    remark: '我的备注',
  },
}
