import { festivalSky } from '../../../../art/balloons';
import { boardTheme } from '../../../../kit';

export const balloonTheme = boardTheme('balloon', ...festivalSky);
