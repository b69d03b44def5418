import type { NodeData } from '../../../../../src/engine/assets/format';
import {
  button,
  full,
  label,
  node,
  panel,
  prefab,
  ref,
  ribbon,
  sentence,
  sprite,
} from '../../../../kit';

const height = 620;

/** The new level in front of turning light, and what came with it. */
export const upLevelView: NodeData = node(
  'up_level_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        { viewAnimationNode: ref('up_level_view/panel'), maskOpacity: 204, destroyWhenClose: true },
      ],
      [
        'AssetHolder',
        { assets: { reward_item: prefab('gameassets/-views/reward-2/prefab/reward_item') } },
      ],
      ['TouchBlocker'],
    ],
  },
  sprite('rays', 'rays', { y: 130, width: 1700, height: 1700, color: '#9BDCFF', opacity: 150 }),
  panel(
    'panel',
    { y: -100, width: 640, height },
    sprite(
      'badge',
      'gameassets/-views/uplevel/badge',
      { y: height / 2 + 120 },
      label('level_label', { string: '2', size: 88, look: 'sky', y: 4, width: 140 }),
    ),
    ribbon('ribbon', { text: 'level_up_title', y: height / 2 - 4 }),
    node('reward_layout', { y: 84, scale: 0.98 }),
    sentence('note', { text: 'level_up_note', look: 'soft', y: -122, width: 540 }),
    button('take_btn', { text: 'reward_take', y: -216 }),
  ),
);
