import { node, sprite } from '../../../../kit';

/** Below the thing of a cell: an order wants it, or it makes others. */
export const gameBoardStatus = node(
  'game_board_status',
  { width: 99, height: 99 },
  sprite('task_status', 'cell/wanted', { active: false }),
  sprite('glow', 'cell/glow', { active: false }),
);
