import { ViewAnimation, ViewLayer } from '../../../../../src/core/framework-enum';
import type { NodeData } from '../../../../../src/engine/assets/format';
import { RedDotType } from '../../../../../src/ui/red-dot-type';
import type { RoleName } from '../../../../art/palette';
import {
  badge,
  full,
  icon,
  label,
  node,
  type Place,
  plate,
  pressable,
  progressBar,
  roundButton,
  sprite,
} from '../../../../kit';

interface CounterOptions extends Place {
  readonly width: number;
  readonly icon: string;
  /** Name of the icon's node. New resources fly to it. */
  readonly iconName: string;
  readonly labelName: string;
  readonly plus?: true;
}

/**
 * Shows how much of a resource the player has. The node is taller than its picture, so that it is
 * easy to tap.
 */
function counter(name: string, options: CounterOptions, ...children: NodeData[]): NodeData {
  const { width, icon: picture, iconName, labelName, plus, ...place } = options;
  // Space that the label leaves free: on the left for the icon, which extends beyond the edge, and
  // on the right for the plus button or a margin.
  const room = { left: 40, right: plus ? 46 : 12 };
  return node(
    name,
    { width, height: 76, ...place },
    plate('pill', 'pill/dark', { width, height: 52 }),
    sprite(iconName, picture, { width: 62, height: 62, x: 8 - width / 2 }),
    label(labelName, {
      string: '0',
      size: 31,
      look: 'number',
      x: (room.left - room.right) / 2,
      width: width - room.left - room.right,
    }),
    ...(plus ? [sprite('plus', 'round/plus', { x: width / 2 - 24 })] : []),
    ...children,
  );
}

/**
 * A face that covers the energy icon and shows whether the double bet is on. It has one bolt for
 * each energy that a tap costs. Neither face is grey, not even the one for "off".
 */
function betFace(factor: 1 | 2, role: RoleName): NodeData {
  const bolts = factor === 1 ? [0] : [-10, 10];
  return sprite(
    `power_bet_${factor}`,
    `round/${role}`,
    { width: 74, height: 74 },
    ...bolts.map((x, index) => icon(`bolt_${index}`, 'high-voltage', 44, { x, y: 9 })),
    label('factor', { string: `×${factor}`, size: 30, look: 'number', y: -22 }),
  );
}

/**
 * The bar with the player's resources along the upper edge of the screen. On wide screens, its ends
 * are at the screen's edges.
 */
export const statusBar = node(
  'status_bar_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        { viewLayer: ViewLayer.Content, viewAnimation: ViewAnimation.Default, showMask: false },
      ],
      [
        'AssetHolder',
        { assets: { common: { $asset: 'gameassets/common-5/common', type: 'atlas' } } },
      ],
    ],
  },
  node(
    'all',
    // Some platforms have buttons of their own in the upper right corner. The bar then shrinks to
    // make room for them.
    { pin: full, anchorX: 0, anchorY: 1 },
    node(
      'top_layout',
      {
        height: 76,
        pin: { top: 8, left: 0, right: 0, safeArea: true },
        components: [['MoveOutOfScreenAnimation']],
      },
      node(
        'level_layer',
        pressable({ width: 190, height: 76, pin: { left: 21 } }),
        progressBar('expBar', { width: 102, x: 27, role: 'sky', string: '0%' }),
        sprite(
          'lv_box',
          'level',
          { x: -56 },
          label('level_label', { string: '1', size: 36, look: 'sky', y: 1, width: 60 }),
        ),
      ),
      counter(
        'power_layer',
        {
          ...pressable({ x: -73 }),
          width: 132,
          icon: 'icon/high-voltage',
          iconName: 'coin',
          labelName: 'power_label',
          plus: true,
        },
        plate(
          'count_time',
          'pill/small',
          { width: 70, height: 26, x: 16, y: -42 },
          label('time_label', { string: '02:00', size: 20, look: 'pale' }),
        ),
        node(
          'double_bet',
          pressable({ width: 84, height: 88, x: -62, active: false, deliberate: true }),
          betFace(1, 'sky'),
          betFace(2, 'grape'),
        ),
        sprite('week_up', 'badge/up', { x: -34, y: 24, scale: 0.8, active: false }),
        sprite('week_arrow', 'badge/up', { x: -58, active: false }),
      ),
      counter('star_layer', {
        ...pressable({ x: 77 }),
        width: 108,
        icon: 'icon/star',
        iconName: 'star',
        labelName: 'star_label',
      }),
      counter('cup_star_layer', {
        ...pressable({ x: 77 }),
        width: 108,
        icon: 'res_18',
        iconName: 'cup_star',
        labelName: 'cup_star_label',
        active: false,
      }),
      counter('diamond_layer', {
        ...pressable({ x: 217 }),
        width: 124,
        icon: 'icon/gem-stone',
        iconName: 'coin',
        labelName: 'diamond_label',
      }),
      counter('coin_layer', {
        x: 210,
        y: -66,
        width: 138,
        icon: 'res_3',
        iconName: 'coin',
        labelName: 'coin_label',
        active: false,
      }),
      roundButton(
        'store',
        'shop',
        { role: 'honey', size: 74, pin: { right: 9 } },
        badge('red_dot', {
          x: 28,
          // The badge is so low that it stays on the screen when it hops.
          y: 20,
          components: [['RedDot', { types: [RedDotType.StoreBtn] }]],
        }),
      ),
    ),
  ),
  node('animation_layer', { pin: full }),
);
