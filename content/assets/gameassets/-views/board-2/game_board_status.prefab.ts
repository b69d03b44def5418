import { node, sprite } from '../../../../kit';

/**
 * Marks below the item in a cell. They show that an order wants it, that it is an opened box, or
 * that it can produce.
 */
export const marksBelowCellItem = node(
  'game_board_status',
  { width: 99, height: 99 },
  sprite('task_status', 'cell/wanted', { active: false }),
  sprite('ready', 'gameassets/-views/board-2/game_board#ready', { active: false }),
  sprite('glow', 'cell/glow', { active: false }),
);
