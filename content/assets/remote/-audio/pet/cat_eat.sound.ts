import { knock } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

/** One crunchy bite of the cat. */
export const catEats: Sound = { notes: noteRun(knock, [7, 5], 0.07), peak: 0.25 };
