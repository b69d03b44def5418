import { celesta, marimba } from '../../../../../../sounds/instruments';
import { run } from '../../../../../../sounds/phrases';
import type { Sound } from '../../../../../../sounds/sound';

/** Rewards land in the cat's basket. */
export const catGets: Sound = {
  notes: [...run(marimba, [5, 9], 0.07), ...run(celesta, [12, 15], 0.08, { at: 0.12 })],
  room: 0.2,
  peak: 0.42,
};
