import { rooms } from '../../tables/rooms';
import { thing } from './parts';
import type { RoomArt } from './room-art';
import { daylight, flowerMotif, planks, wallpaper } from './shell';
import { tones } from './soft';

/** Crates in place of the furniture, so that a room can be played before it is drawn. */
export const sketch = (id: number): RoomArt => ({
  id,
  shell: (area) =>
    wallpaper(area, { upper: '#DDF1E4', lower: '#B9DFCF' }, flowerMotif) +
    planks(area, tones.oak) +
    daylight(),
  lines: (rooms.find((room) => room.id === id)?.lines ?? []).map((steps, place) => {
    const x = 95 + place * 140;
    return {
      place,
      name: `crates${place}`,
      anchor: { x, y: 900 },
      steps: steps.map((_, step) => [
        { ...thing('package', x, 1100 - step * 80, 120), name: `crate${step}` },
      ]),
    };
  }),
});
