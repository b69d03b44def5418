/*
 * Builds the board page and hands it the backdrop as an asset path.
 */
import { boardPage } from '../../../../kit/board-page';

export const boardView = boardPage('gameassets/-views/boardpage/board_backdrop');
