import { sprite } from '../../../../kit';

/** The ground of a cell; code gives it the board's colours. */
export const gameBoardGrid = sprite(
  'game_board_grid',
  'gameassets/-views/board-2/game_board#grid_white',
);
