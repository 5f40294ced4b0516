import { material } from './material'

export const index = {
  face: material.face,
  sessIdName: 'sessionId',
  isUseMock: false,
  scroller: {
    pullDown: {
      content: '下拉刷新',
      height: 60,
      autoRefresh: false,
      downContent: '下拉刷新',
      upContent: '刷新完成',
      loadingContent: '拼命加载中...',
      clsPrefix: 'xs-plugin-pulldown-',
    },
    pullUp: {
      content: '加载更多',
      pullUpHeight: 60,
      height: 40,
      autoRefresh: false,
      downContent: '加载更多',
      upContent: '加载更多',
      loadingContent: '拼命加载中...',
      clsPrefix: 'xs-plugin-pullup-',
    },
  },
  native: { NetSocket: ['broadcast'] },
}
