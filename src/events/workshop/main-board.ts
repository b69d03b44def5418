import { isAtBoard } from '../../activities/pages';
import { BoardType } from '../../board/model/game-board-define';
import { eventPorts } from '../common/ports';

/** Whether the player is at the main board, and nothing lies over it. */
export const isMainBoardWatched = (): boolean =>
  isAtBoard(BoardType.MAIN) && eventPorts.isBoardWatched();
