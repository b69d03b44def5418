import { isAtBoard } from '../../activities/pages';
import { BoardType } from '../../board/model/game-board-define';
import { eventPorts } from '../common/ports';

/** Whether the main board is the current page. Windows may still cover it. */
export const isMainBoardViewTop = (): boolean => isAtBoard(BoardType.MAIN);

/** Whether the player is at the main board, and nothing lies over it. */
export const isMainBoardWatched = (): boolean =>
  isMainBoardViewTop() && eventPorts.isBoardWatched();
