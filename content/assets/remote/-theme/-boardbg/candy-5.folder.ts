/*
 * Turns the candy backdrop into a theme for the board.
 */
import { candyBackdrop } from '../../../../art/candy';
import { boardThemeAssets } from '../../../../kit';

export const candyTheme = boardThemeAssets('candy', ...candyBackdrop);
