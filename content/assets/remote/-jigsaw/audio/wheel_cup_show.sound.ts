import { whoosh } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** A handful of icons takes off. It is heard with every gain, so it is only a breath. */
export const takeOff: Sound = { notes: noteRun(whoosh, [0, 0], 0.08), room: 0.1, peak: 0.14 };
