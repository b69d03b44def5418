import { node, sprite } from '../../../../kit';

const rays = 'gameassets/-views/board-2/game_board#ready';

/**
 * Marks below the item in a cell. They show that an order wants it, that it is an opened box, or
 * that it can produce: with pale rays if that is free, and with a glow if it costs energy.
 */
export const marksBelowCellItem = node(
  'game_board_status',
  { width: 99, height: 99 },
  sprite('task_status', 'cell/wanted', { active: false }),
  sprite('ready', rays, { active: false }),
  sprite('ready_for_free', rays, { active: false, opacity: 110 }),
  sprite('glow', 'cell/glow', { active: false }),
);
