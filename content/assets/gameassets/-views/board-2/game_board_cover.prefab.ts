import { sprite } from '../../../../kit';

/**
 * Covers an item that can't be moved yet: with cloth while the item is hidden, and with ivy when it
 * is visible.
 */
export const cellCover = sprite('game_board_cover', 'cell/covered');
