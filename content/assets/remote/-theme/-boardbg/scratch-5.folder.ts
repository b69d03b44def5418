/*
 * Turns the party hall into the scratch theme for the board.
 */
import { partyHall } from '../../../../art/scratch';
import { boardThemeAssets } from '../../../../kit';

export const scratchTheme = boardThemeAssets('scratch', ...partyHall);
