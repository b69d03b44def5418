import { BoardType } from '../../board/model/game-board-define';

/** To which the cat comes along, and where it has orders. */
export const PET_BOARDS = [BoardType.MAIN, BoardType.CUP] as const;

export const SNACK_CHAIN = '20052';
export const FIRST_SNACK = '10291';
