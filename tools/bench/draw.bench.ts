/*
 * Turns the figures found by the page into named measurements. The cost of the engine's layer is a
 * difference: the time of the moving nodes minus that of plain PixiJS sprites.
 */
import type { Measurements } from './measure';
import { measuredOn } from './visit-page';

const measured = measuredOn('draw-page.html');

export const measurements: Measurements = {
  'still scene of 2,000 sprites, a frame': measured(({ still = 0 }) => still, 0.05),
  '2,000 moving sprites with PixiJS alone': measured(({ pixi = 0 }) => pixi),
  'what the layer adds to that': measured(({ pixi = 0, moving = 0 }) => moving - pixi, 0.1),
  'a prefab of 300 nodes made and destroyed': measured(({ making = 0 }) => making, 3),
  '50 labels with new texts, a frame': measured(({ labels = 0 }) => labels),
};
