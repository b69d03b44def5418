import { isAtBoard } from '../../activities/pages';
import { BoardType } from '../../board/model/game-board-define';
import { eventPorts } from '../common/ports';

export const isMainBoardViewTop = (): boolean => isAtBoard(BoardType.MAIN);

/** And nothing lies over it. */
export const isMainBoardWatched = (): boolean =>
  isMainBoardViewTop() && eventPorts.isBoardWatched();
