import { backdropSize } from '../../../../art/event-scene';
import {
  bunting,
  harvestMoon,
  lantern,
  pumpkinNightSky,
  rooftops,
} from '../../../../art/halloween';
import { boardThemeAssets } from '../../../../kit';

const { width, height } = backdropSize;

export const halloween = boardThemeAssets(
  'halloween',
  pumpkinNightSky(width, height, 560),
  harvestMoon(690, 330, 110),
  bunting(width, 150, 30),
  rooftops(width, 540, height),
  lantern(250, 1640, 110, -8),
  lantern(660, 1650, 90, 10),
);
