/*
 * Builds the window that explains the ranking event as a path of four cards joined by arrows. The
 * steps share one numbering from 1 to 8: odd numbers are cards, even ones are arrows, and step 8
 * is the button. The title and the first card depend on the event, so they come from
 * rankEventVariants; the other steps are the same for all events.
 */
import type { NodeData } from '../../../../../src/engine/assets/format';
import {
  button,
  card,
  chest,
  full,
  icon,
  label,
  node,
  pressable,
  ref,
  sentence,
  sprite,
} from '../../../../kit';
import { rankEventVariants, rankTitle } from '../../../../kit/event-rank';

/**
 * Step 1 is at 370 and each later step is 105 lower, so cards, which use odd numbers, are 210
 * apart: 370, 160, -50, -260.
 */
const yOf = (step: number) => 370 - (step - 1) * 105;

/**
 * One step of the explanation. The cards are shifted left and right by turns, like a winding path.
 */
function step(number: number, text: string, ...picture: NodeData[]): NodeData {
  // Cards 1 and 5 go left, 3 and 7 right. The disc is on the outer side and the words are on the
  // opposite one.
  const side = number % 4 === 1 ? -1 : 1;
  return card(
    `step_${number}`,
    { x: side * 26, y: yOf(number), width: 600, height: 156 },
    sprite(
      'disc',
      'disc',
      { x: side * 200, y: 4, width: 132, height: 132, color: '#FFF0CF' },
      ...picture,
    ),
    label('words', { text, size: 33, x: -side * 76, y: 4, width: 390 }),
  );
}

/**
 * An even number puts the arrow halfway between two cards: arrow 2 is at 261, in the gap between
 * 292 and 238.
 */
const arrow = (number: number) =>
  sprite(`step_${number}`, 'speech/tip', {
    y: yOf(number) - 4,
    width: 55,
    height: 40,
    color: '#FFDC6B',
  });

export const rankRuleView = node(
  'rank_rule_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        {
          viewAnimationNode: ref('sheet'),
          maskOpacity: 225,
          destroyWhenClose: true,
          baresWindowBelow: true,
        },
      ],
    ],
  },
  node('all_mask', pressable({ pin: full })),
  node(
    'sheet',
    {},
    rankEventVariants(({ point, hero }, name) => [
      rankTitle(name, 540),
      step(
        1,
        `event_rank_earn_${name}`,
        icon('hero', hero, 96, { x: -14, y: 8, angle: 8 }),
        icon('point', point, 84, { x: 30, y: -18, angle: -12 }),
      ),
    ]),
    arrow(2),
    step(3, 'event_rank_rule_points', icon('icon', '1st-place-medal', 110)),
    arrow(4),
    step(5, 'event_rank_rule_day', icon('icon', 'wrapped-gift', 104)),
    arrow(6),
    step(7, 'event_rank_rule_group', chest('chest', { role: 'grape', scale: 0.5, y: 8 })),
    button('step_8', { text: 'event_rank_rule_go', height: 104, y: -440 }),
    sentence('hint', { text: 'event_rank_rule_tap', look: 'pale', y: -550, opacity: 190 }),
  ),
);
