import { ViewAnimation } from '../../../../src/core/framework-enum';
import type { NodeData } from '../../../../src/engine/assets/format';
import {
  card,
  closeButton,
  full,
  icon,
  label,
  node,
  panel,
  plate,
  pressable,
  roundButton,
  sentence,
  sprite,
} from '../../../kit';

/** One of the puzzle's two solutions, with its price below. */
const choice = (name: string, x: number): NodeData =>
  node(
    name,
    { x, y: -44 },
    card(
      'target',
      pressable({ width: 262, height: 268, deliberate: true }),
      sprite('disc', 'disc', { y: 24, width: 172, height: 172, color: '#FFF0CF' }),
      node('iconSprite', { y: 26, width: 132, height: 132, components: [['Sprite']] }),
      plate(
        'price',
        'pill/dark',
        { width: 128, height: 48, y: -90 },
        icon('star', 'star', 50, { x: -44 }),
        label('price_label', { string: '10', size: 31, look: 'number', x: 16 }),
      ),
      sprite('rightNode', 'badge/tick', { x: 86, y: 92, scale: 1.4 }),
      sprite('wrongNode', 'round/close', { x: 86, y: 92, width: 36, height: 36, scale: 1.4 }),
    ),
  );

/**
 * A puzzle at the start of some rooms: something is wrong there, and the player chooses what to do
 * about it.
 */
export const roomPuzzleView = node(
  'room_puzzle_view',
  {
    pin: full,
    components: [['ViewOptions', { viewAnimation: ViewAnimation.Default, showMask: false }]],
  },
  node('mask_button', pressable({ pin: full, active: false })),
  sprite(
    'puzzle_happen_tip',
    'glow',
    { width: 420, height: 420, color: '#FF9DAE', active: false },
    sprite('burst', 'effect/burst', { width: 200, height: 200, color: '#FFF3B8' }),
  ),
  roundButton('puzzle_touch_tip_button', 'magnifying-glass-tilted-left', {
    role: 'honey',
    size: 124,
    active: false,
  }),
  node(
    'choice_content',
    { width: 690, height: 476, pin: { bottom: 20, centerX: 0 } },
    panel(
      'sheet',
      { width: 690, height: 476, components: [['TouchBlocker']] },
      label('question', { key: 'puzzle_hungry', size: 35, width: 600, y: 178 }),
      sentence('price_note', { text: 'puzzle_price', look: 'soft', width: 600, y: 130 }),
      choice('choice_item_1', -148),
      choice('choice_item_2', 148),
      closeButton({ x: 331, y: 224 }, 'content_close_button'),
    ),
  ),
  node('top_mask', { pin: full, active: false, components: [['TouchBlocker']] }),
);
