/*
 * Builds the full-screen view for a won cup: a trophy above a named stand, with a sunburst behind
 * it and a ribbon, the prizes, a button and confetti around it.
 */
import {
  button,
  confetti,
  full,
  label,
  node,
  plate,
  ref,
  sentence,
  sunburst,
  titleRibbon,
} from '../../../../kit';
import { trophyOfAnyCup } from '../../../../kit/cup';

/**
 * The reference must match the name of the child node "scene", which holds everything that is
 * visible here.
 */
const options = { viewAnimationNode: ref('scene'), maskOpacity: 214, destroyWhenClose: true };

export const cupWonView = node(
  'get_cup_view',
  { pin: full, components: [['ViewOptions', options]] },
  node(
    'scene',
    {},
    ...sunburst(90),
    plate(
      'stand',
      'card/honey',
      { width: 420, height: 104, y: -176 },
      label('cup_name', { text: 'cup_1450001', size: 48, y: 4 }),
    ),
    node('place', { y: 92 }, trophyOfAnyCup('trophy', 456)),
    titleRibbon('ribbon', { text: 'cup_won_title', role: 'honey', width: 400, y: 430 }),
    sentence('prizes', { text: 'cup_won_prizes', size: 29, look: 'pale', y: -290 }),
    button('ok_btn', { text: 'cup_won_take', height: 104, y: -420 }),
    confetti('confetti', 36, { y: 120 }),
  ),
);
