/*
 * Stacks the celebration from back to front: sunburst, confetti, ring, badge, ribbon, rewards,
 * note and button. The ring is centred on the badge, at y 200, and is transparent until something
 * animates it. `reward_layout` is empty and gets its items from the `reward_item` prefab that the
 * view holds.
 */
import { ViewAnimation } from '../../../../../src/core/framework-enum';
import type { NodeData } from '../../../../../src/engine/assets/format';
import {
  button,
  confetti,
  full,
  label,
  node,
  prefab,
  sprite,
  sunburst,
  titleRibbon,
} from '../../../../kit';

/**
 * Sparks are children of the badge, so x and y count from its middle and they move along with it.
 * For example, the spark at (-176, 96) is at (-176, 296) in the view, because the badge is at y
 * 200.
 */
const spark = (x: number, y: number, size: number): NodeData =>
  sprite('spark', 'effect/spark', { x, y, width: size, height: size, color: '#FFF6C8' });

/**
 * Celebrates a new player level and shows its rewards. All positions are relative to the middle of
 * the screen, so that the view fits every screen.
 */
export const upLevelView: NodeData = node(
  'up_level_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        { viewAnimation: ViewAnimation.Default, maskOpacity: 204, destroyWhenClose: true },
      ],
      [
        'AssetHolder',
        { assets: { reward_item: prefab('gameassets/-views/reward-2/prefab/reward_item') } },
      ],
      ['TouchBlocker'],
    ],
  },
  ...sunburst(170),
  confetti('confetti', 36, { y: 60 }),
  sprite('ring', 'effect/ring', { y: 200, width: 320, height: 320, color: '#FFF6C8', opacity: 0 }),
  sprite(
    'badge',
    'gameassets/-views/uplevel/badge',
    { y: 200 },
    label('level_label', { string: '2', size: 124, look: 'sky', y: 6, width: 190 }),
    spark(-176, 96, 52),
    spark(184, 62, 38),
    spark(164, -112, 48),
    spark(-190, -70, 30),
  ),
  titleRibbon('ribbon', { text: 'level_up_title', width: 400, y: 452, scale: 1.12 }),
  node('reward_layout', { y: -116 }),
  label('note', { key: 'level_up_note', size: 27, look: 'pale', y: -306, width: 640 }),
  node('take', { y: -414 }, button('take_btn', { text: 'reward_take', height: 104, width: 320 })),
);
