/*
 * Composes the Halloween board theme from back to front: sky, moon, bunting, houses and two
 * pumpkins. Sky, bunting and meadow follow the shared backdrop size, while the moon and pumpkins
 * have fixed positions.
 */
import { backdropSize } from '../../../../art/event-scene';
import {
  bunting,
  halloweenSky,
  harvestMoon,
  housesBehindMeadow,
  jackOLantern,
} from '../../../../art/halloween';
import { boardThemeAssets } from '../../../../kit';

const { width, height } = backdropSize;

export const halloweenTheme = boardThemeAssets(
  'halloween',
  halloweenSky(width, height, 560),
  harvestMoon(690, 330, 110),
  bunting(width, 150, 30),
  housesBehindMeadow(width, 540, height),
  jackOLantern(250, 1640, 110, -8),
  jackOLantern(660, 1650, 90, 10),
);
