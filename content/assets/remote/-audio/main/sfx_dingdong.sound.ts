import { celesta } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** The bell above a shop's door. */
export const doorBell: Sound = { notes: noteRun(celesta, [10, 8], 0.16), room: 0.18, peak: 0.35 };
