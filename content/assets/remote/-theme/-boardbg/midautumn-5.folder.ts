/*
 * Turns the moonlit lane into the mid-autumn board theme.
 */
import { moonlitLane } from '../../../../art/mid-autumn';
import { boardThemeAssets } from '../../../../kit';

export const midAutumnTheme = boardThemeAssets('midautumn', ...moonlitLane);
