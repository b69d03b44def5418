/*
 * Strikes the same celesta step twice, 0.11 apart, like a small bell.
 */
import { celesta } from '../../../../sounds/instruments';
import { noteRun } from '../../../../sounds/phrases';
import type { Sound } from '../../../../sounds/sound';

export const ovenBell: Sound = { notes: noteRun(celesta, [13, 13], 0.11), room: 0.25, peak: 0.27 };
