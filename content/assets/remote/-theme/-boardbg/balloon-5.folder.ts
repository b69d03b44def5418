/*
 * Turns the festival sky into the balloon theme for the board.
 */
import { festivalSky } from '../../../../art/balloons';
import { boardThemeAssets } from '../../../../kit';

export const balloonTheme = boardThemeAssets('balloon', ...festivalSky);
