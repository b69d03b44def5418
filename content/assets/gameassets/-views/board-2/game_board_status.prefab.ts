import { node, sprite } from '../../../../kit';

/** Below the item of a cell: an order wants it, it is an opened box, or it can produce. */
export const gameBoardStatus = node(
  'game_board_status',
  { width: 99, height: 99 },
  sprite('task_status', 'cell/wanted', { active: false }),
  sprite('ready', 'gameassets/-views/board-2/game_board#ready', { active: false }),
  sprite('glow', 'cell/glow', { active: false }),
);
