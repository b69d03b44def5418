/*
 * Turns the workshop hall into a theme for the board.
 */
import { workshopHall } from '../../../../art/workshop';
import { boardThemeAssets } from '../../../../kit';

export const workshopTheme = boardThemeAssets('workshop', ...workshopHall);
