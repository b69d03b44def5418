import { celesta } from '../../../../sounds/instruments';
import { run } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** The bell over a shop door. */
export const doorBell: Sound = { notes: run(celesta, [10, 8], 0.16), room: 0.18, peak: 0.35 };
