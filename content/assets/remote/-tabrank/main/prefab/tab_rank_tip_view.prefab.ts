/*
 * Explains the league in three steps, stacked as cards above a button that closes the text. Each
 * entry of `pictures` yields one card, and its position in the array also selects the texts, so
 * index 0 uses `league_tip_1` and `league_tip_1_note`.
 */
import { button, card, icon, label, node, sentence, sprite, window } from '../../../../../kit';
import { leagueBadgeFrame } from '../../../../../kit/league';

const pictures = [
  ['glowing-star', 96],
  ['1st-place-medal', 96],
  [leagueBadgeFrame('grade/10'), 150],
] as const;

/**
 * The cards sit at y = 180, 0 and -180. With a height of 166 they leave gaps of 14 and fill 526 of
 * the 530 available. A fourth picture would fall outside the `steps` node.
 */
export const tabRankTipView = window(
  'tab_rank_tip_view',
  { title: 'league_title', role: 'grape', width: 690, height: 790 },
  node(
    'steps',
    { y: 56, width: 622, height: 530 },
    ...pictures.map(([picture, size], index) =>
      card(
        `step_${index + 1}`,
        { width: 622, height: 166, y: (1 - index) * 180 },
        sprite('disc', 'disc', { x: -222, y: 4, width: 132, height: 132, color: '#E9DDFF' }),
        icon('picture', picture, size, { x: -222, y: 4 }),
        label('name', {
          text: `league_tip_${index + 1}`,
          size: 36,
          align: 'left',
          x: -132,
          y: 42,
          anchorX: 0,
          width: 420,
        }),
        sentence('words', {
          text: `league_tip_${index + 1}_note`,
          look: 'soft',
          align: 'left',
          lines: 2,
          x: -132,
          y: -20,
          anchorX: 0,
          width: 420,
        }),
      ),
    ),
  ),
  button('ok_btn', { text: 'league_tip_ok', y: -296 }),
);
