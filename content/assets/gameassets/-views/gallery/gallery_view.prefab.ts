/*
 * Lays out one large static node tree with a sample of many parts of the kit, from the role
 * buttons at the top to the reward tiles at the bottom. Nothing here reacts to input: states such
 * as pressed, off or checked are set through options, for example a scale of 0.94 for a pressed
 * button. The plain background is the first child, so that the samples are drawn over it. The y
 * values are set by hand, so a taller sample needs its neighbours moved too. Most captions are
 * literal strings, while `text` takes a key such as `ui_ok`.
 */
import type { NodeData } from '../../../../../src/engine/assets/format';
import { roleNames } from '../../../../art/palette';
import {
  badge,
  button,
  card,
  checkBox,
  closeButton,
  countPill,
  full,
  goodsCard,
  heading,
  label,
  node,
  panel,
  progressBar,
  rewardTile,
  roundButton,
  row,
  sentence,
  smallButton,
  speechBubble,
  sprite,
  tabs,
  textField,
  textPill,
  titleRibbon,
  toggle,
} from '../../../../kit';

/**
 * Captions for the row of role buttons, looked up with `samples[role]` for each entry of
 * `roleNames`. The keys must therefore cover every role: when a role is added to the palette, it
 * needs a caption here, or the lookup has no value for it. Keep the captions short, because each
 * button is only 112 wide. The row has little room left as well: six buttons with five gaps of 10
 * take 6 × 112 + 5 × 10 = 722, and a seventh would make it 844, wider than the 690 to 694 used by
 * other rows.
 */
const samples = {
  jade: '去做',
  honey: '付费',
  sky: '其他',
  rose: '放弃',
  grape: '活动',
  mute: '不可',
} as const;

/** Shows all parts of the kit in all their states, so that developers can compare them. */
export const kitGallery: NodeData = node(
  'gallery_view',
  { pin: full },
  sprite('back', 'plain', { pin: full, color: '#8FC4DA' }),

  row(
    'roles',
    { y: 752, gap: 10 },
    ...roleNames.map((role) =>
      button(role, { role, height: 62, width: 112, string: samples[role] }),
    ),
  ),
  row(
    'heights',
    { y: 660, gap: 12 },
    button('page', { height: 104, width: 230, string: '去建造' }),
    button('window', { height: 88, width: 200, role: 'sky', string: '等一等' }),
    button('card', { height: 74, width: 150, role: 'honey', icon: 'gem-stone', string: '25' }),
    button('row', { height: 62, width: 112, role: 'rose', string: '放弃' }),
  ),
  row(
    'states',
    { y: 566, gap: 12 },
    button('pressed', { height: 74, width: 150, string: '按下', scale: 0.94 }),
    button('off', { height: 74, width: 150, string: '不可', off: true }),
    button('long', { height: 74, width: 200, string: '一个很长很长的按钮' }),
    button('icon', { height: 74, width: 170, role: 'grape', icon: 'magic-wand', string: '活动' }),
  ),

  panel(
    'panel',
    { x: -130, y: 338, width: 440, height: 300 },
    label('title', { string: '面板 panel', size: 33, y: 52 }),
    sentence('note', { string: '正文用 Lane Text，最多两行', look: 'soft', y: 8, width: 380 }),
    button('ok', { text: 'ui_ok', y: -76 }),
    titleRibbon('ribbon', { string: '标题', width: 240, y: 146 }),
    closeButton({ x: 206, y: 136 }),
  ),
  goodsCard('goods', {
    x: 230,
    y: 338,
    title: { string: '纸杯蛋糕' },
    icon: 'shopping-bags',
    amount: '×2',
    price: { string: '25' },
  }),

  progressBar('bar', { x: -232, y: 140, width: 236, progress: 0.5, string: '12/20' }),
  countPill('pill', { x: 0, y: 140, width: 150, icon: 'high-voltage', string: '86', plus: true }),
  badge('badge', { x: 106, y: 140, count: '3' }),
  badge('dot', { x: 146, y: 140 }),
  textPill('mark', { x: 206, y: 140, string: '6级' }),
  toggle('toggle_on', { x: 296, y: 140, checked: true }),

  tabs(
    'tabs',
    { y: 46, width: 690 },
    { name: 'offers', icon: 'wrapped-gift', string: '优惠' },
    { name: 'energy', icon: 'high-voltage', string: '体力' },
    { name: 'gems', icon: 'gem-stone', string: '钻石' },
    { name: 'tools', string: '很长的一页' },
  ),

  row(
    'round',
    { y: -76, gap: 22 },
    roundButton('home', 'house-with-garden', { string: '小屋' }),
    roundButton('store', 'package', { role: 'grape', string: '仓库' }),
    roundButton('mail', 'envelope', { role: 'honey', size: 84 }),
    smallButton('info', 'info'),
    smallButton('menu', 'menu'),
    smallButton('back', 'back'),
    smallButton('help', 'help'),
  ),

  heading('heading', 'basket', { x: 0, y: -196, width: 690, string: '今日好物' }),
  card(
    'list_row',
    { y: -276, width: 690, height: 100, tint: 'mint' },
    label('name', { string: '一个名字特别长的小邻居', x: -160, width: 270, align: 'left' }),
    checkBox('check', { x: 60, checked: true }),
    checkBox('uncheck', { x: 120 }),
    toggle('toggle_off', { x: 240 }),
  ),
  textField('field', { x: -170, y: -386, width: 350, hint: { string: '写点什么吧' } }),
  speechBubble(
    'speech',
    { string: '你好呀！今天也来帮忙吗？' },
    { x: 190, y: -400, width: 310, height: 130 },
  ),

  row(
    'rewards',
    { y: -560, gap: 26 },
    rewardTile('star', { icon: 'star', amount: '×20', title: { string: '星星' } }),
    rewardTile('gem', { icon: 'gem-stone', amount: '×10', title: { string: '钻石' }, size: 162 }),
    rewardTile('energy', { icon: 'high-voltage', amount: '×50', title: { string: '体力' } }),
  ),
);
