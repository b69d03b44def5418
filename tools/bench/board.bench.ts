/*
 * Every figure here comes from the same page, board-page.html: each measurement picks one field of
 * what is reported there, and a field that is missing counts as 0.
 */
import type { Measurements } from './measure';
import { measuredOn } from './visit-page';

const measured = measuredOn('board-page.html');

export const measurements: Measurements = {
  'the board opens for the first time': measured(({ open1 = 0 }) => open1, 300),
  'the board opens again': measured(({ open2 = 0 }) => open2),
  'full board that is still, a frame': measured(({ still = 0 }) => still, 0.05),
  'full board on which an item hops, a frame': measured(({ hint = 0 }) => hint, 0.4),
  'dragging over a full board, a frame': measured(({ drag = 0 }) => drag, 1),
  'all cells brought up to date': measured(({ changed = 0 }) => changed),
};
