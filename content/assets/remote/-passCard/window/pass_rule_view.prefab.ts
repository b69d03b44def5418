/*
 * Stacks three step cards between the slogan and the button that closes the explanation. The empty
 * skin node keeps the place for the upper part of the current pass.
 */
import { button, card, icon, label, node, offerSceneY, sentence, window } from '../../../../kit';
import { withPassSkins } from '../../../../kit/pass';

const HEIGHT = 1000;

/**
 * Steps count from 1 and go down by 146: their y is 76, -70 and -216. Cards are 132 high, so 14
 * stays free between them. The first note gets no text key here, so its text has to be set on the
 * node note_1, while the other notes and all titles have fixed keys.
 */
const step = (number: number, picture: string) =>
  card(
    'step',
    { y: 222 - 146 * number, width: 626, height: 132 },
    icon(`icon_${number}`, picture, 88, { x: -246, y: 4 }),
    label('title', {
      text: `pass_rule_${number}`,
      size: 31,
      align: 'left',
      x: 56,
      y: 34,
      width: 470,
    }),
    sentence(`note_${number}`, {
      ...(number > 1 && { text: `pass_rule_note_${number}` }),
      look: 'soft',
      align: 'left',
      lines: 2,
      x: 56,
      y: -16,
      width: 470,
      height: 66,
    }),
  );

/** Explains in three steps how a pass works. */
export const passRuleView = withPassSkins(
  window(
    'pass_rule_view',
    { width: 690, height: HEIGHT, view: { destroyWhenClose: true, baresWindowBelow: true } },
    node('skin', { y: offerSceneY(HEIGHT) }),
    label('slogan', {
      text: 'pass_slogan',
      size: 44,
      look: 'number',
      lines: 2,
      x: 130,
      y: 318,
      width: 340,
    }),
    step(1, 'rose'),
    step(2, 'wrapped-gift'),
    step(3, 'crown'),
    button('ok_btn', { text: 'pass_understood', height: 104, y: -386 }),
  ),
);
