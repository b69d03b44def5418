import type { AnimationData, BoneKeys, Key, SkeletonData } from '../../../src/engine/assets/format';
import type { Pictures } from '../picture';
import { at } from '../svg';
import { cat } from './cat';
import { wave } from './parts';

/*
 * The cat of the house on its own, for moments that belong to it. It stands on the skeleton's origin.
 */

const foot = { x: 60, y: 200 };
const parts = cat(foot.x, foot.y);
const reach = 36;
const atlas = 'gameassets/room/cat';

export const catPictures: Pictures = Object.fromEntries(
  parts.flatMap(({ name, area, svg, looks = {} }) =>
    Object.entries({ [name]: svg, ...looks }).map(([look, drawing]) => [
      look,
      {
        width: area.width,
        height: area.height,
        overhang: [reach, reach, reach, reach] as const,
        svg: at(-area.x, -area.y, drawing),
      },
    ]),
  ),
);

/** Everything turns and grows round its own foot. */
const placed = parts.map(({ name, area, pivot, looks = {} }) => {
  const { x, y } = pivot ?? { x: area.x + area.width / 2, y: area.y + area.height };
  return {
    names: [name, ...Object.keys(looks)],
    bone: { name, parent: 'cat', x: x - foot.x, y: foot.y - y },
    picture: { x: area.x + area.width / 2 - x, y: y - area.y - area.height / 2 },
  };
});

const hop = 0.62;

/** Down, up in the air, down with its whole weight. */
const jumps = (up: number, wide: number): BoneKeys => ({
  y: times(2, [0, 0], [0.14, 0, 'sineOut'], [0.32, up, 'sineIn'], [0.5, 0], [hop, 0]),
  scaleY: times(2, [0, 1], [0.14, 0.84], [0.24, 1.1], [0.5, 1.02], [0.56, 0.86], [hop, 1]),
  scaleX: times(2, [0, 1], [0.14, 1.1], [0.24, 0.95], [0.5, 1], [0.56, 1.12], [hop, 1]),
  angle: wave(2 * hop, 0, wide, 0, -wide, 0),
});

const times = (count: number, ...keys: readonly Key[]): Key[] =>
  Array.from({ length: count }, (_, round) =>
    keys.map(([time, value, ease]): Key => {
      const moment = time + round * hop;
      return ease ? [moment, value, ease] : [moment, value];
    }),
  ).flat();

const animations: Record<string, AnimationData> = {
  /** It dances, in a loop. */
  Happy: {
    duration: 2 * hop,
    bones: {
      cat: jumps(46, 5),
      tail: { angle: wave(2 * hop, 0, -16, 10, -16, 0) },
      head: { angle: wave(2 * hop, 0, -7, 0, 7, 0), picture: [[0, 'blink']] },
    },
  },
  /** It lets its head hang. */
  Sad: {
    duration: 2,
    bones: {
      cat: { scaleY: wave(2, 0.95, 0.92, 0.95) },
      tail: { angle: wave(2, -28, -32, -28) },
      head: { y: wave(2, -14, -18, -14), angle: wave(2, 6, 9, 6), picture: [[0, 'blink']] },
    },
  },
};

export const catSkeleton: SkeletonData = {
  bones: [{ name: 'cat', picture: '' }, ...placed.map(({ bone }) => bone)],
  skins: {
    default: Object.fromEntries(
      placed.flatMap(({ names, picture }) =>
        names.map((name) => [name, { frame: `${atlas}#${name}`, ...picture }]),
      ),
    ),
  },
  animations,
};
