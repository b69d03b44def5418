import type { NodeData } from '../../src/engine/assets/format';
import { colors, roles } from '../art/palette';
import {
  button,
  card,
  closeButton,
  full,
  icon,
  label,
  list,
  node,
  panel,
  plate,
  prefab,
  pressable,
  progressBar,
  ref,
  roundButton,
  row,
  smallButton,
  sprite,
  sunkenPanel,
  textPill,
  withAssets,
} from '.';
import { passAsset, withPassSkins } from './pass';

/**
 * Layout of a pass: the `x` of the column with levels and of the three reward columns, and the
 * scale of the reward columns.
 */
export interface PassColumns {
  readonly normal: number;
  readonly level: number;
  readonly middle: number;
  readonly high: number;
  readonly scale: number;
  /**
   * Whether the levels begin at the bottom. Then there is room at the left for a figure that climbs
   * from level to level.
   */
  readonly climbs: boolean;
}

export const listColumns = {
  normal: -228,
  level: -92,
  middle: 46,
  high: 230,
  scale: 1,
  climbs: false,
};
export const climbingColumns = {
  level: -152,
  normal: -38,
  middle: 104,
  high: 246,
  scale: 0.78,
  climbs: true,
};

const HEAD = 470;
const FOOT = 140;
const across = (left: number, right: number) => ({ top: HEAD, bottom: FOOT, left, right });

/**
 * The head of a reward column. `scale` changes only its width, so that a thumb still fits on its
 * price button.
 */
const columnHead = (x: number, scale: number, tint: 'white' | 'honey', ...children: NodeData[]) =>
  card('track', { x, y: -396, width: Math.round(178 * scale), height: 132, tint }, ...children);

const paidHead = (
  x: number,
  scale: number,
  text: string,
  picture: string,
  names: readonly string[],
) => {
  const [buy = '', price, bought = ''] = names;
  const width = Math.round(166 * scale);
  const line = { gap: 4, width, height: 40 };
  return columnHead(
    x,
    scale,
    'honey',
    row('name', { ...line, y: 42 }, icon('icon', picture, 34), label('label', { text })),
    button(buy, {
      role: 'honey',
      height: 74,
      width,
      y: -20,
      labelName: price,
      string: '￥12',
    }),
    row(
      bought,
      { ...line, y: -18, active: false },
      sprite('tick', 'badge/tick'),
      label('label', { text: 'pass_bought', look: 'soft' }),
    ),
  );
};

const columnHeads = ({ normal, level, middle, high, scale }: PassColumns) =>
  node(
    'head',
    { pin: { top: 0, centerX: 0 } },
    node('skin', { y: -182 }),
    plate(
      'clock',
      'pill/dark',
      { x: 70, y: -116, width: 200, height: 52 },
      icon('icon', 'alarm-clock', 56, { x: -92 }),
      label('time_label', { size: 28, look: 'pale', x: 14, width: 146 }),
      label('over_label', { text: 'offer_over', size: 28, look: 'pale', x: 14, active: false }),
    ),
    roundButton('rank$Button', 'trophy', {
      role: 'honey',
      size: 88,
      x: 266,
      y: -114,
      text: 'pass_rank',
    }),
    progressBar('progress', { role: 'honey', x: 120, y: -232, width: 270, labelName: 'exp_label' }),
    icon('points_icon', 'rose', 72, { x: -18, y: -230 }),
    sprite(
      'next',
      'level',
      { x: 274, y: -232 },
      label('level_label', { size: 32, look: 'sky', y: 2 }),
    ),
    columnHead(
      normal,
      scale,
      'white',
      icon('icon', 'wrapped-gift', 60, { y: 24 }),
      label('label', { text: 'pass_free', y: -28 }),
    ),
    smallButton('icon_rule', 'help', { x: level, y: -394 }),
    paidHead(middle, scale, 'pass_middle', 'glowing-star', [
      'middle_pay_btn',
      'middle_price',
      'middle_paied_label',
    ]),
    paidHead(high, scale, 'pass_high', 'crown', ['pay_btn', 'high_price', 'paied_label']),
  );

/** Light behind the row of the level that the player has reached. */
const reachedLevelLight = ({ middle, climbs }: PassColumns) =>
  node(
    'light',
    {},
    climbs
      ? card('glow', { x: middle, y: -3, width: 434, height: 124, tint: 'honey' })
      : sprite('glow', 'plain', {
          width: 650,
          height: HEIGHT,
          color: roles.honey.light,
          opacity: 170,
        }),
  );

export interface PassWindowOptions {
  readonly columns: PassColumns;
  /** Asset paths of the prefab of a level, and of a picture behind the list. */
  readonly row: string;
  readonly sky?: string;
}

/** The window of a pass. Its list gets taller on taller screens. */
export const passWindow = (
  { columns, row: level, sky }: PassWindowOptions,
  ...more: NodeData[]
): NodeData =>
  withPassSkins(
    node(
      'pass_card_view',
      {
        pin: full,
        components: [
          [
            'ViewOptions',
            {
              viewAnimationNode: ref('pass_card_view/panel'),
              destroyWhenClose: true,
              destroyDelay: 60,
            },
          ],
        ],
      },
      panel(
        'panel',
        {
          width: 690,
          height: 1200,
          pin: { top: 76, bottom: 24, centerX: 0, safeArea: true },
          components: [['TouchBlocker']],
        },
        columnHeads(columns),
        sunkenPanel('well', { pin: across(20, 20) }),
        sky
          ? sprite('sky', sky, { pin: { ...across(23, 23), top: HEAD + 4, bottom: FOOT + 2 } })
          : sprite('paid_side', 'plain', {
              color: '#FFDC6B',
              opacity: 80,
              pin: { ...across(298, 23), top: HEAD + 6, bottom: FOOT + 4 },
            }),
        list(
          'scroll_view',
          level,
          {
            width: 650,
            height: 580,
            gap: 0,
            pin: { ...across(20, 20), top: HEAD + 4, bottom: FOOT + 2 },
          },
          reachedLevelLight(columns),
        ),
        node(
          'foot',
          { pin: { bottom: 82, centerX: 0 } },
          button('getAllBtn', { text: 'pass_claim_all', width: 340 }),
          // This button leaves the window. It appears in the place of `getAllBtn`, so a second tap
          // of the same thumb must not press it.
          button('collectBtn', {
            role: 'sky',
            labelName: 'collect_label',
            deliberate: true,
            width: 340,
            active: false,
          }),
        ),
        ...more,
        node('allMask', { ...pressable({ pin: full }), active: false }),
        closeButton({ pin: { top: -24, right: -24 } }),
      ),
    ),
  );

const HEIGHT = 145;
const size = { width: 174, height: 128 };
/**
 * Place of the bar between two levels. It ends at the levels' badges, so that it doesn't cover the
 * badge of the next row.
 */
const levelBar = (climbs: boolean) => ({ anchorY: climbs ? 0 : 1, width: 16, height: HEIGHT - 62 });

const rewardCell = (name: string) =>
  withAssets(
    { rewardImg: prefab(passAsset('reward_icon')) },
    card(
      name,
      pressable(size),
      card('ready', { ...size, tint: 'mint' }),
      sprite('lightSprite', 'rays', { y: 6, width: 170, height: 170, color: '#FFFFFF' }),
      node('reward', { y: 12, width: 164, height: 100 }),
      plate('mask', 'card/veil', { ...size }),
      textPill('claim', { role: 'jade', text: 'pass_claim', width: 92, y: -59, scale: 1.08 }),
      sprite('cover', passAsset('cover'), { active: false }),
      sprite('lock', 'badge/lock', { x: 70, y: 48 }),
      sprite('done', 'badge/tick', { x: 66, y: 44, scale: 1.2 }),
      sprite('vfx', 'effect/ring', {
        width: 150,
        height: 150,
        color: roles.honey.light,
        active: false,
      }),
    ),
  );

/**
 * One level of the pass: the free reward, the bar that leads to the next level, and the two paid
 * rewards.
 */
export const passRow = ({
  normal,
  level: x,
  middle,
  high,
  scale,
  climbs,
}: PassColumns): NodeData => {
  // The button that buys this level lies on the bar of its own row. Elsewhere, the bar of a
  // neighbouring row might cover it.
  const y = climbs ? 46 : -46;
  return node(
    'level_row',
    { width: 650, height: HEIGHT },
    node('column', { x: normal, scale }, rewardCell('normal')),
    node('column', { x: middle, scale }, rewardCell('middle')),
    node('column', { x: high, scale }, rewardCell('high')),
    sprite(
      'way',
      'plain',
      { ...levelBar(climbs), x, y: climbs ? 29 : -29, color: climbs ? colors.white : colors.crust },
      sprite('progress', 'plain', { ...levelBar(climbs), color: roles.sky.base }),
    ),
    sprite(
      'doing',
      'round/mute',
      { x, width: 62, height: 62 },
      label('ahead_label', { size: 29, look: 'mute', y: 3 }),
    ),
    sprite('reached', 'level', { x }, label('level_label', { size: 32, look: 'sky', y: 2 })),
    node(
      'unlock_btn',
      pressable({ x, width: 96, height: 136 }),
      plate('pill', 'pill/honey', { y, width: 92, height: 30 }),
      icon('gem', 'gem-stone', 30, { x: -28, y }),
      label('label', { text: 'pass_unlock', size: 22, look: 'honey', x: 14, y }),
    ),
  );
};
