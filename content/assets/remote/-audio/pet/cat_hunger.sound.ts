/*
 * A single meow at E5, with a low peak of 0.2.
 */
import { meow } from '../../../../sounds/instruments';
import type { Sound } from '../../../../sounds/sound';

export const catBegs: Sound = { notes: [{ on: meow, at: 0, pitch: 'E5' }], room: 0.1, peak: 0.2 };
