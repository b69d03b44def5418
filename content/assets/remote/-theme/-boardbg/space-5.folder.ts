/*
 * Composes the space board theme: stars first, then Saturn slightly enlarged and Mars at half
 * size, and the moon's ground last, in front of them.
 */
import { backdropSize } from '../../../../art/event-scene';
import { moonGround, planets, starrySky } from '../../../../art/space';
import { at } from '../../../../art/svg';
import { boardThemeAssets } from '../../../../kit';

const { width, height } = backdropSize;

export const spaceTheme = boardThemeAssets(
  'space',
  starrySky(width, height),
  at(700, 330, planets.saturn, 0, 1.1),
  at(190, 130, planets.mars, 0, 0.5),
  moonGround(width, 1440),
);
