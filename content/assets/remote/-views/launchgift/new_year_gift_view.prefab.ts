/*
 * Lays out a full screen gift view: sunburst and confetti behind, then an open envelope with a
 * letter in it. The order in the panel makes the effect, because the letter is drawn over the
 * envelope's back and under its front. The `rewards` node starts empty, and the reward prefab is
 * attached to the view as an asset.
 */
import {
  button,
  card,
  closeButton,
  confetti,
  full,
  icon,
  label,
  node,
  prefab,
  ref,
  sprite,
  sunburst,
  withAssets,
} from '../../../../kit';

const HERE = 'remote/-views/launchgift';
const options = { viewAnimationNode: ref('scene'), maskOpacity: 204, destroyWhenClose: true };

/**
 * The letter spans y -80 to 300, and the envelope's mouth dips to -40, so the letter's lower edge
 * stays hidden behind the front.
 */
export const welcomeGiftView = withAssets(
  { reward: prefab(`${HERE}/reward`) },
  node(
    'new_year_gift_view',
    { pin: full, components: [['ViewOptions', options]] },
    node(
      'scene',
      {},
      ...sunburst(60),
      confetti('confetti', 24, { y: 200 }),
      sprite(
        'panel',
        `${HERE}/envelope#back`,
        { components: [['TouchBlocker']] },
        card(
          'letter',
          { y: 110, width: 500, height: 380, tint: 'honey' },
          label('greeting', { text: 'launch_gift_greeting', size: 42, y: 124 }),
          node('rewards', { y: 4, width: 440, height: 140 }),
        ),
        sprite('front', `${HERE}/envelope#front`),
        label('title', { text: 'launch_gift_title', size: 72, look: 'rose', y: -112 }),
        label('note', { text: 'launch_gift_note', size: 27, look: 'pale', y: -184 }),
        node(
          'invitation',
          { y: -276 },
          button('get_btn', { text: 'launch_gift_take', height: 104 }),
        ),
        icon('lantern', 'red-paper-lantern', 130, { x: -290, y: 176, angle: -8 }),
        icon('confetti_ball', 'confetti-ball', 110, { x: 280, y: 30, angle: 10 }),
        closeButton({ x: 286, y: 300 }),
      ),
    ),
  ),
);
