import { ViewAnimation } from '../../../../../../src/core/framework-enum';
import {
  button,
  card,
  confetti,
  full,
  label,
  node,
  sprite,
  sunburst,
  titleRibbon,
  withAssets,
} from '../../../../../kit';
import { badgeAtlas, leagueBadgeFrame, prizePrefab } from '../../../../../kit/league';

/**
 * Shows the player's reward in the league. All positions are relative to the middle of the screen,
 * so that the view fits every screen.
 */
export const tabRankRewardView = withAssets(
  { badges: badgeAtlas, prize: prizePrefab },
  node(
    'tab_rank_reward_view',
    {
      pin: full,
      components: [
        ['ViewOptions', { viewAnimation: ViewAnimation.Default, maskOpacity: 225 }],
        ['TouchBlocker'],
      ],
    },
    ...sunburst(170),
    confetti('confetti', 24, { y: 120 }),
    sprite('emblem', leagueBadgeFrame('grade/1'), { y: 186, width: 320, height: 320 }),
    titleRibbon('ribbon', {
      text: 'league_settled',
      role: 'grape',
      width: 400,
      y: 440,
      scale: 1.12,
    }),
    label('verdict', { size: 52, look: 'number', y: -36, width: 660 }),
    card(
      'sheet',
      { width: 600, height: 222, y: -212 },
      label('result', { size: 29, look: 'soft', y: 70, width: 540 }),
      node('line', { y: -22, width: 540, height: 124 }),
    ),
    button('take_btn', { text: 'reward_take', height: 104, width: 320, y: -420 }),
  ),
);
