import type { NodeData } from '../../../../../src/engine/assets/format';
import { label, node, sprite } from '../../../../kit';

const atlas = 'gameassets/-views/board-2/game_board';

/**
 * A clock that shows how long the player still has to wait: the coloured part shrinks clockwise.
 */
const clock = (name: string): NodeData =>
  sprite(
    name,
    `${atlas}#clock/face`,
    { x: 33, y: -33, active: false },
    node(`${name}_anim`, {
      width: 26,
      height: 26,
      components: [
        [
          'Sprite',
          {
            frame: { $frame: `${atlas}#clock/${name}` },
            type: 'filled',
            fillType: 'radial',
            fillStart: 0.25,
          },
        ],
      ],
    }),
  );

/** Small marks at the corners of a cell, such as a lock or a clock. */
export const cellCornerMarks = node(
  'game_board_prompt',
  { width: 99, height: 99 },
  sprite('max', `${atlas}#max`, { x: -34, y: 34, scale: 0.72, active: false }),
  sprite('charged', `${atlas}#power_1`, { x: 33, y: -33, scale: 0.9, active: false }),
  sprite('locked', 'badge/lock', { x: 33, y: -33, scale: 0.9, active: false }),
  sprite(
    'gifts',
    'badge/number',
    { x: 33, y: 33, scale: 0.9, active: false },
    label('gift_count', { size: 24, look: 'pale' }),
  ),
  clock('cool_down'),
  clock('unlocking'),
  sprite('task_done', 'badge/tick', { x: 34, y: 34, scale: 0.86, active: false }),
);
