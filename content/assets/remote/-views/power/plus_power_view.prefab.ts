/*
 * Lays out the energy window as a column of three blocks: two ways to get energy, a carousel of
 * offers and a switch for double bets. Both ways come from the same card builder and add their own
 * text and buttons. The carousel's pages start empty, and the offer banner is attached to the view
 * as an asset.
 */
import type { NodeData } from '../../../../../src/engine/assets/format';
import { RedDotType } from '../../../../../src/ui/red-dot-type';
import { colors, roles } from '../../../../art/palette';
import {
  badge,
  button,
  card,
  column,
  icon,
  label,
  node,
  plate,
  prefab,
  pressable,
  row,
  sentence,
  smallButton,
  sprite,
  textPill,
  toggle,
  window,
  withAssets,
} from '../../../../kit';
import { STORE } from '../../../../kit/store';

const WIDTH = 618;
/**
 * Place of a card's main button. `free_btn` and `diamond_btn` both use it, so they overlap unless
 * one is hidden.
 */
const foot = { width: 250, y: -126 } as const;

const spark = (x: number, y: number, size: number) =>
  sprite('spark', 'effect/spark', { x, y, width: size, height: size, color: '#FFC64A' });

/**
 * `children` come last, so they are drawn over the disc and the picture. `name` also names the
 * value label: `diamond` gives `diamond_value`, so renaming a card renames its label.
 */
const way = (name: string, picture: string, tint: string, ...children: NodeData[]) =>
  card(
    name,
    { width: 302, height: 376 },
    sprite('disc', 'disc', { y: 74, width: 190, height: 190, color: tint }),
    icon('picture', picture, 140, { y: 78 }),
    spark(-88, 136, 30),
    spark(92, 84, 22),
    label(`${name}_value`, { string: '×100', size: 46, look: 'number', y: -2 }),
    ...children,
  );

const diamond = way(
  'diamond',
  `${STORE}/store#energy/basket`,
  '#FFF0CF',
  sentence('diamond_note', { string: '', look: 'soft', width: 270, y: -54 }),
  button('free_btn', { ...foot, text: 'energy_free' }),
  button('diamond_btn', {
    ...foot,
    role: 'honey',
    icon: 'gem-stone',
    iconName: 'fit_diamond',
    labelName: 'price_label',
    string: '10',
  }),
);

/**
 * `week_label01` and `week_label02` lie almost in the same place, so the second starts inactive.
 */
const video = way(
  'video',
  `${STORE}/store#energy/heap`,
  '#D9F0FF',
  sentence('count_label', { string: '', look: 'soft', width: 270, y: -54 }),
  button(
    'video_btn',
    {
      ...foot,
      role: 'sky',
      icon: 'clapper-board',
      iconName: 'video_icon',
      labelName: 'video_btn_label',
      text: 'energy_watch',
    },
    badge('red', { x: 116, y: 36, components: [['RedDot', { types: [RedDotType.FreePower] }]] }),
  ),
  plate(
    'week_label01',
    'button/grape-62',
    pressable({ x: 62, y: 160, width: 170, height: 62 }),
    label('week_text', { text: 'energy_pass_offer', size: 25, look: 'grape', y: 3 }),
  ),
  textPill('week_label02', {
    role: 'grape',
    text: 'energy_pass_bonus',
    width: 136,
    x: 70,
    y: 162,
    active: false,
  }),
);

/**
 * Size of the carousel's pages. They are wider than the banners of the offers, which leaves space
 * between the banners. Four pages are enough for any number of offers, because they are reused.
 */
const pages = { width: 650, height: 264 } as const;
/**
 * Pages and dots are built from the same four indexes, so change both lists together. The `on`
 * disc is 16 wide and fully covers the 14 wide dot under it.
 */
const carousel = node(
  'carousel',
  { width: WIDTH, height: 268 },
  node(
    'tili_bg01',
    { ...pages, y: 10, components: [['PageView', { loop: true }]] },
    node(
      'view',
      { ...pages, components: [['Mask']] },
      node('content', {}, ...[0, 1, 2, 3].map((index) => node(`page_${index}`, { scale: 0.89 }))),
    ),
  ),
  row(
    'pointLayout',
    { gap: 12, y: -130, components: [['PageDots']] },
    ...[0, 1, 2, 3].map((index) =>
      sprite(
        `point_${index}`,
        'disc',
        { width: 14, height: 14, color: colors.crust },
        sprite('on', 'disc', { width: 16, height: 16, color: roles.rose.base }),
      ),
    ),
  ),
);

/**
 * The pressable part spans x -293 to 57, clear of the help button at 124 and the switch at 236.
 * With this block the column is 376 + 268 + 96 plus two gaps of 16, which is 772, and reaches from
 * y 374 to -398.
 */
const doubleBet = card(
  'double_bet',
  { tint: 'grape', width: WIDTH, height: 96 },
  node(
    'tili_double',
    pressable({ x: -118, y: 3, width: 350, height: 84 }),
    icon('bet_icon', 'high-voltage', 58, { x: -136 }),
    label('bet_text', { text: 'energy_double', size: 31, align: 'left', x: 36, width: 270 }),
  ),
  smallButton('question', 'help', { x: 124, y: 3, scale: 0.8 }),
  toggle('switch', { x: 236, y: 3 }),
);

/** The window that sells energy. Code sets its height, which depends on the visible blocks. */
const view = window(
  'plus_power_view',
  { titleKey: 'energy_title', width: 690, height: 880 },
  column(
    'blocks',
    { gap: 16, y: 374, width: WIDTH, anchorY: 1 },
    row('ways', { width: WIDTH, height: 376 }, diamond, video),
    carousel,
    doubleBet,
  ),
);

export const plusPowerView = withAssets({ gift_item_box: prefab(`${STORE}/offer_banner`) }, view);
