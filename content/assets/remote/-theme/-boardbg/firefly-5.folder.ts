/*
 * Draws a night forest with fireflies, in the shared backdrop size, as a board theme.
 */
import { backdropSize } from '../../../../art/event-scene';
import { nightForest } from '../../../../art/fireflies';
import { boardThemeAssets } from '../../../../kit';

export const fireflyTheme = boardThemeAssets(
  'firefly',
  nightForest(backdropSize.width, backdropSize.height, 340),
);
