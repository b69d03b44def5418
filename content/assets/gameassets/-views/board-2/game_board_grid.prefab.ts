import { sprite } from '../../../../kit';

/** Background of a cell. It is white, because code colours it to match the board. */
export const cellBackground = sprite(
  'game_board_grid',
  'gameassets/-views/board-2/game_board#grid_white',
);
