/**
 * The icons that screens name, each with the glyph of the icon set that draws it. Only these enter the build.
 * Where records know an icon by its character alone (U+E635), its name here is that number (`icon-e635`).
 */
export const glyphs: Record<string, string> = {
  // Tabs
  'icon-yangceku-moren': 'library',
  'icon-yangceku-dianji': 'library-filled',
  'icon-leida': 'radar',
  'icon-tongxunlu-moren': 'address-book',
  'icon-tongxunlu-dianji': 'address-book',
  'icon-wode-moren': 'user',
  'icon-wode-dianji': 'user-filled',

  // Finding the way
  'icon-fanhui': 'chevron-left',
  'icon-arrow-right': 'chevron-right',
  'icon-gengduo1': 'dots',
  'icon-caidan': 'menu-2',
  'icon-erji-sousuo': 'search',
  'icon-guanbi': 'x',
  'icon-guanbi1': 'x',
  'icon-cross': 'x',
  'icon-tick': 'check',
  'icon-approved': 'check',

  // Choosing
  'icon-xuanzhong1': 'circle',
  'icon-xuanzhong': 'circle-check-filled',
  'icon-piliangguanli-xuanzhong': 'circle-check-filled',

  // Adding, changing, removing
  'icon-plus': 'plus',
  'icon-plus1': 'plus',
  'icon-plus-o': 'circle-plus',
  'icon-shouye-xinzeng': 'square-rounded-plus',
  'icon-xinzengneiye': 'square-rounded-plus',
  'icon-bianji': 'edit',
  'icon-yidongdaomoren': 'folder-symlink',
  'icon-shanchu1': 'trash',
  'icon-trash': 'trash',
  'icon-lajixiang': 'trash',
  'icon-wenzi-shanchu': 'circle-x-filled',
  'icon-minus-circle-fill': 'circle-minus',
  'icon-qingkong': 'eraser',

  // People
  'icon-at': 'at',
  'icon-admin': 'user-shield',
  'icon-group': 'users',
  'icon-tianjialianxiren': 'user-plus',

  // Materials
  'icon-video': 'video',
  'icon-template': 'template',
  'icon-PDF1': 'file-type-pdf',
  'icon-picture': 'photo',
  'icon-shangchuan-tianjiatupian': 'photo-plus',
  'icon-paizhao1': 'camera',
  'icon-camera-turn': 'camera-rotate',
  'icon-shouye-xiazai': 'download',
  'icon-jiazai': 'loader-2',
  'icon-share1': 'share',
  'icon-tongji': 'chart-bar',
  'icon-miaoshu': 'align-left',
  'icon-wenjianjia': 'folder',
  'icon-shezhi': 'settings',
  'icon-yulan': 'eye',
  'icon-preview': 'eye',
  'icon-eyes-close': 'eye-off',
  'icon-love-lucency': 'heart',
  'icon-love-red': 'heart-filled',
  'icon-shoucang': 'star',
  'icon-fabu-gongkai': 'world',
  'icon-fabu-xianzhitiaojiankejian': 'shield-half',
  'icon-fabu-gongsichengyuankejian': 'users-group',
  'icon-fabu-jinzijikejian': 'lock',

  // Designer
  'icon-zhuti-moren': 'palette',
  'icon-yinle-xuanzhong': 'music',
  'icon-bofang': 'player-play-filled',
  'icon-zanting': 'player-pause-filled',
  'icon-dingwei1': 'map-pin',
  'icon-shijian1': 'clock',
  'icon-cuti': 'bold',
  'icon-xieti': 'italic',
  'icon-xiahuaxian': 'underline',
  'icon-zitishanchuxian': 'strikethrough',
  'icon-zuoduiqi': 'align-left',
  'icon-juzhongduiqi': 'align-center',
  'icon-youduiqi': 'align-right',
  'icon-e68f': 'typography',
  'icon-e708': 'photo',
  'icon-e6bc': 'texture',
  'icon-e6d3': 'align-left',
  'icon-e6d2': 'align-center',
  'icon-e6d1': 'align-right',
  'icon-e6e3': 'text-size',
  'icon-e6a3': 'plus',
  'icon-e74c': 'minus',

  // Chat
  'icon-e631': 'file-text',
  'icon-e635': 'message',
  'icon-e633': 'phone',
  'icon-e62d': 'brand-wechat',
}
