import { celesta, marimba } from '../../../../sounds/instruments';
import type { Sound } from '../../../../sounds/sound';

/** Plays when a room's puzzle appears. It sounds like a question that is asked twice. */
export const puzzleAppearsSound: Sound = {
  notes: [0, 0.6].flatMap((at) => [
    { on: marimba, at, pitch: 'A3', volume: 0.7 } as const,
    { on: celesta, at: at + 0.14, pitch: 'D5', volume: 0.5 } as const,
  ]),
  room: 0.18,
  peak: 0.4,
};
