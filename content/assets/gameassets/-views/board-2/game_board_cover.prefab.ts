import { sprite } from '../../../../kit';

/** Over an item that is fixed: cloth while nobody knows it, ivy once it can be seen. */
export const gameBoardCover = sprite('game_board_cover', 'cell/covered');
