import { ViewAnimation } from '../../../../../../src/core/framework-enum';
import type { NodeData } from '../../../../../../src/engine/assets/format';
import {
  button,
  chest,
  confetti,
  full,
  label,
  node,
  prefab,
  sunburst,
  titleRibbon,
} from '../../../../../kit';

/**
 * The window in which a chest shows the rewards that the player has won. All positions are relative
 * to the middle of the screen, so that the view fits every screen.
 */
export const rewardView: NodeData = node(
  'reward_view',
  {
    pin: full,
    components: [
      ['ViewOptions', { viewAnimation: ViewAnimation.Default, maskOpacity: 225 }],
      [
        'AssetHolder',
        {
          assets: {
            reward_item: prefab('gameassets/-views/reward-2/prefab/reward_item'),
            reward_light: prefab('gameassets/-views/reward-2/prefab/reward_light'),
            chests: { $asset: 'gameassets/-views/reward-2/rewards', type: 'atlas' },
          },
        },
      ],
      ['TouchBlocker'],
    ],
  },
  ...sunburst(-70),
  confetti('confetti', 20, { y: -90 }),
  chest('chest', { y: -150, scale: 1.1 }),
  node('cat', { components: [['Skeleton']] }),
  node('item_container', { y: 206 }),
  label('note', { key: 'pass_settled', size: 29, look: 'pale', y: 512, width: 680 }),
  titleRibbon('ribbon', { text: 'reward_title', width: 400, y: 412, scale: 1.12 }),
  node('take', { y: -404 }, button('click_btn', { text: 'reward_take', height: 104, width: 320 })),
);
