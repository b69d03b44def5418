import { celesta, zither } from '../../../../../sounds/instruments';
import { run } from '../../../../../sounds/phrases';
import type { Sound } from '../../../../../sounds/sound';

export const fanfare: Sound = {
  notes: [
    ...run(zither, [3, 3, 3, 5], 0.11),
    ...run(celesta, [7, 8, 10, 12], 0.06, { at: 0.33, volume: 0.5 }),
  ],
  room: 0.35,
  peak: 0.5,
};
