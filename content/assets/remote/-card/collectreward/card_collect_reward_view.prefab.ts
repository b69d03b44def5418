import {
  button,
  confetti,
  label,
  node,
  prefab,
  sunburst,
  titleRibbon,
  withAssets,
} from '../../../../kit';
import { viewWithoutPanel } from '../../../../kit/album';

export const cardCollectRewardView = withAssets(
  {
    single_card: prefab('remote/-card/singlecard/single_card_view'),
    reward_icon: prefab('remote/-card/collectreward/reward_tile'),
  },
  viewWithoutPanel(
    'card_collect_reward_view',
    false,
    node('light', { y: 130 }, ...sunburst(0)),
    node('card_container', { y: 130 }),
    titleRibbon('heading', { text: 'album_group_complete', role: 'honey', width: 400, y: 440 }),
    label('group_name', { key: 'tab_card', size: 56, look: 'grape', y: -110 }),
    node('reward_container', { y: -260, width: 640, height: 160 }),
    button('reward_btn', { text: 'album_claim', height: 104, y: -440 }),
    confetti('confetti', 28, { y: 160 }),
  ),
);
