import { ViewAnimation } from '../../../../../../src/core/framework-enum';
import type { NodeData } from '../../../../../../src/engine/assets/format';
import { roles } from '../../../../../art/palette';
import { button, chest, full, node, prefab, ribbon, sprite } from '../../../../../kit';

const colors = [roles.rose, roles.honey, roles.jade, roles.sky, roles.grape];

/** A chest brings what was won. Everything stands round the screen's middle, so it fits on any. */
export const rewardView: NodeData = node(
  'reward_view',
  {
    pin: full,
    components: [
      ['ViewOptions', { viewAnimation: ViewAnimation.Default, maskOpacity: 204 }],
      [
        'AssetHolder',
        {
          assets: {
            reward_item: prefab('gameassets/-views/reward-2/prefab/reward_item'),
            chests: { $asset: 'gameassets/-views/reward-2/rewards', type: 'atlas' },
          },
        },
      ],
      ['TouchBlocker'],
    ],
  },
  sprite('rays', 'rays', { y: -70, width: 1900, height: 1900, color: '#FFD97A', opacity: 165 }),
  sprite('glow', 'glow', { y: -40, width: 900, height: 900, color: '#FFDE8A', opacity: 190 }),
  node(
    'confetti',
    { y: -90 },
    ...Array.from({ length: 20 }, (_, index) =>
      index % 4 === 3
        ? sprite(`spark_${index}`, 'effect/spark', { color: '#FFF6C8', active: false })
        : sprite(`ribbon_${index}`, 'effect/ribbon', {
            color: colors[index % colors.length]?.base,
            active: false,
          }),
    ),
  ),
  chest('chest', { y: -150, scale: 1.1 }),
  node('item_container', { y: 206 }),
  ribbon('ribbon', { text: 'reward_title', width: 400, y: 412, scale: 1.12 }),
  node('take', { y: -404 }, button('click_btn', { text: 'reward_take', height: 104, width: 320 })),
);
