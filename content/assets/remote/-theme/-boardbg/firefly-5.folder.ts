import { backdropSize } from '../../../../art/event-scene';
import { nightForest } from '../../../../art/fireflies';
import { boardTheme } from '../../../../kit';

export const firefly = boardTheme(
  'firefly',
  nightForest(backdropSize.width, backdropSize.height, 340),
);
