import { BoardType } from '../../board/model/game-board-define';

/** The boards where the player finds snacks and the cat places orders. */
export const PET_BOARDS = [BoardType.MAIN, BoardType.CUP] as const;

export const SNACK_CHAIN = '20052';
export const FIRST_SNACK = '10291';
