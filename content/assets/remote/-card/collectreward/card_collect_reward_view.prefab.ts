/*
 * Builds the celebration for a completed card group, with rays, a ribbon, the group's name,
 * rewards and a claim button. The containers for the cards and the rewards are empty; the prefabs
 * that belong in them are attached to the root as `single_card` and `reward_icon`.
 */
import {
  button,
  confetti,
  label,
  node,
  prefab,
  sprite,
  sunburst,
  withAssets,
} from '../../../../kit';
import { viewWithoutPanel } from '../../../../kit/album';
import { albumTexts } from '../../../../texts/card-album';

const TITLE_SIZE = 44;

/** The title's characters are separate labels, so that they can pop up one by one. */
const characters = [...albumTexts.album_group_complete].map((string, index, { length }) => {
  // Centres the row around 0: five characters get x -88, -44, 0, 44 and 88. The spread splits the
  // text by code points, so a character outside the basic plane stays whole.
  const x = (index - (length - 1) / 2) * TITLE_SIZE;
  return label(`character_${index}`, { string, size: TITLE_SIZE, look: 'honey', x });
});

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
    sprite('heading', 'ribbon/honey-400', { y: 440 }, node('title', { y: 4 }, ...characters)),
    label('group_name', { key: 'tab_card', size: 56, look: 'grape', y: -110 }),
    node('reward_container', { y: -260, width: 640, height: 160 }),
    button('reward_btn', { text: 'album_claim', height: 104, y: -440 }),
    confetti('confetti', 28, { y: 160 }),
  ),
);
