import { isInBoard } from '../../activities/pages';
import { BoardController } from '../../board/model/board-controller';
import { BoardType } from '../../board/model/game-board-define';
import { eventPorts } from '../common/ports';

export const isMainBoardViewTop = (): boolean =>
  BoardController.curBoardType === BoardType.MAIN && isInBoard();

/** And nothing lies over it. */
export const isMainBoardWatched = (): boolean =>
  isMainBoardViewTop() && eventPorts.isBoardWatched();
