import type {
  AnimationData,
  AttachmentData,
  BoneData,
  BoneKeys,
  Key,
  SkeletonData,
} from '../../../src/engine/assets/format';
import { boundsOf } from '../../../src/engine/base/geometry';
import type { Box } from '../svg';
import {
  type Furniture,
  findFurniture,
  furnitureAssetPath,
  furnitureSilhouette,
  type Part,
  type RoomArt,
  roomFolder,
} from './room-art';

/*
 * Each object of a room is a skeleton with its own pictures. `UnbuildIdle` shows the silhouette,
 * `NormalIdle2` what stands there after two steps, and `Upgrade2` how the second step appears.
 */

/** Name of the silhouette's picture, and of the bone that shows it. */
const silhouetteName = 'cut-out';

export function furnitureSkeleton(room: RoomArt, name: string): SkeletonData {
  const object = findFurniture(room, name);
  const { anchor, steps } = object;
  const folder = furnitureAssetPath(room, object);
  const parts = steps.flat();
  const bones: BoneData[] = [];
  const pictures: Record<string, AttachmentData> = {};

  const add = (name: string, area: Box, { x, y }: { x: number; y: number }, order: number) => {
    bones.push({ name, parent: 'line', x: x - anchor.x, y: anchor.y - y, order, picture: '' });
    return {
      x: area.x + Math.ceil(area.width) / 2 - x,
      y: y - area.y - Math.ceil(area.height) / 2,
    };
  };
  const frame = (name: string) => `${folder}#${name}`;

  bones.push({ name: 'line', picture: '' });
  const outline = furnitureSilhouette(object).area;
  pictures[silhouetteName] = {
    frame: `${roomFolder(room)}/bg/cut-outs#${name}`,
    ...add(silhouetteName, outline, middleOf(outline), 0),
  };
  for (const part of parts) {
    const place = add(part.name, part.area, pivotOf(part), part.behind ? 0 : 1);
    for (const name of [part.name, ...Object.keys(part.looks ?? {})]) {
      pictures[name] = { frame: frame(name), ...place };
    }
  }
  for (let index = 0; index < sparkCount; index++) {
    bones.push({
      name: `spark${index}`,
      picture: '',
      order: 2,
      color: index % 3 ? '#FFF7D0' : '#FFFFFF',
    });
  }
  pictures.spark = { frame: 'gameassets/common-5/common#effect/spark' };

  const animations: Record<string, AnimationData> = {
    UnbuildIdle: { duration: 0, mix: 0, bones: { [silhouetteName]: shown(silhouetteName) } },
    Complete: complete(object),
  };
  steps.forEach((step, index) => {
    const before = steps.slice(0, index).flat();
    animations[`NormalIdle${index + 1}`] = idle([...before, ...step]);
    animations[`Upgrade${index + 1}`] = upgrade(object, before, step);
  });
  return { bones, skins: { default: pictures }, animations };
}

const middleOf = ({ x, y, width, height }: Box) => ({ x: x + width / 2, y: y + height / 2 });

/**
 * Standing parts grow from the middle of their lower edge, hanging ones from the middle of their
 * upper edge.
 */
function pivotOf({ area, comes, pivot }: Part) {
  return (
    pivot ?? { x: area.x + area.width / 2, y: comes === 'down' ? area.y : area.y + area.height }
  );
}

const shown = (picture: string): BoneKeys => ({ picture: [[0, picture]] });

function idle(parts: readonly Part[]): AnimationData {
  return {
    duration: Math.max(0, ...parts.map(({ life }) => lastTime(life))),
    bones: Object.fromEntries(
      parts.map((part) => [part.name, { ...shown(part.name), ...part.life }]),
    ),
  };
}

const lastTime = (keys: BoneKeys = {}): number =>
  Math.max(0, ...Object.values(keys).map((list) => list.at(-1)?.[0] ?? 0));

/** Seconds for which smoke hides the step. The game blows the smoke away at the event "landed". */
const hidden = 0.3;
/** Seconds between the movements of two parts of one step. */
const apart = 0.05;
const sparkCount = 7;

/**
 * The animation in which a step appears. It begins when smoke covers the place. Most parts are there
 * at once, and spring up a little when the smoke clears.
 */
function upgrade(object: Furniture, before: readonly Part[], step: readonly Part[]): AnimationData {
  const bones: Record<string, BoneKeys> = Object.fromEntries(
    before.map(({ name }) => [name, shown(name)]),
  );
  let start = hidden;
  step.forEach((part, index) => {
    if (index > 0 && !part.together) start += apart;
    const { name, extra, comes = 'up' } = part;
    // Extra parts may lie outside the smoke, so they can't be there before it clears.
    const arrive = extra || comes === 'light' ? arrivals[comes] : springUp;
    bones[name] = { ...shown(name), ...arrive(start) };
  });
  return {
    duration: hidden + 0.75,
    mix: 0,
    bones: { ...bones, ...sparks(object, solidArea(step), hidden + 0.12) },
    events: [{ time: hidden, name: 'landed' }],
  };
}

/** Returns the area that a step takes up without its extra parts. Smoke hides it. */
export const solidArea = (step: readonly Part[]): Box =>
  boundsOf(step.filter(({ extra }) => !extra).map(({ area }) => area));

const springUp = (start: number): BoneKeys => ({
  scaleY: late(start, [
    [0, 0.8, 'sineOut'],
    [0.16, 1.1, 'sineInOut'],
    [0.28, 0.95, 'sineInOut'],
    [0.4, 1],
  ]),
  scaleX: late(start, [
    [0, 1.05, 'sineOut'],
    [0.16, 0.95, 'sineInOut'],
    [0.28, 1.03, 'sineInOut'],
    [0.4, 1],
  ]),
});

const late = (start: number, keys: readonly Key[]): Key[] =>
  keys.map(([time, value, ease]) => (ease ? [start + time, value, ease] : [start + time, value]));

/** How parts appear: quickly, with one overshoot, then they stand still. */
export const arrivals = {
  up: (start) => ({
    opacity: late(start, [
      [0, 0],
      [0.06, 255],
    ]),
    scaleY: late(start, [
      [0, 0.02, 'sineOut'],
      [0.3, 1.1, 'sineInOut'],
      [0.42, 0.94, 'sineInOut'],
      [0.54, 1],
    ]),
    scaleX: late(start, [
      [0, 0.94, 'sineOut'],
      [0.3, 0.95, 'sineInOut'],
      [0.42, 1.04, 'sineInOut'],
      [0.54, 1],
    ]),
  }),
  down: (start) => ({
    opacity: late(start, [
      [0, 0],
      [0.06, 255],
    ]),
    scaleY: late(start, [
      [0, 0.05, 'sineOut'],
      [0.32, 1.05, 'sineInOut'],
      [0.46, 0.98, 'sineInOut'],
      [0.58, 1],
    ]),
  }),
  falling: (start) => ({
    opacity: late(start, [
      [0, 0],
      [0.08, 255],
    ]),
    y: late(start, [
      [0, 90, 'sineIn'],
      [0.24, 0],
    ]),
    scaleY: late(start, [
      [0, 1.06],
      [0.24, 1.04, 'sineOut'],
      [0.31, 0.84, 'sineInOut'],
      [0.42, 1.07, 'sineInOut'],
      [0.52, 1],
    ]),
    scaleX: late(start, [
      [0, 0.96],
      [0.24, 0.97, 'sineOut'],
      [0.31, 1.12, 'sineInOut'],
      [0.42, 0.96, 'sineInOut'],
      [0.52, 1],
    ]),
  }),
  light: (start) => ({
    opacity: late(start, [
      [0, 0, 'sineOut'],
      [0.8, 255],
    ]),
  }),
} as const satisfies Record<NonNullable<Part['comes']>, (start: number) => BoneKeys>;

/** Sparks that flash one after the other, all over the parts that have just landed. */
function sparks({ anchor }: Furniture, area: Box, start: number): Record<string, BoneKeys> {
  return Object.fromEntries(
    Array.from({ length: sparkCount }, (_, index) => {
      // Steps of the golden ratio spread the sparks evenly, without visible rows.
      const across = (0.5 + index * 0.618) % 1;
      const along = (0.2 + index * 0.382 + (index % 2) * 0.3) % 1;
      const x = area.x + area.width * (0.06 + 0.88 * across) - anchor.x;
      const y = anchor.y - area.y - area.height * (0.04 + 0.8 * along);
      const begin = start + index * 0.04;
      const size = 0.9 + 0.35 * (index % 3);
      const keys: BoneKeys = {
        picture: [
          [0, ''],
          [begin, 'spark'],
          [begin + 0.38, ''],
        ],
        x: [[0, Math.round(x)]],
        y: [
          [begin, Math.round(y), 'sineOut'],
          [begin + 0.38, Math.round(y) + 18],
        ],
        scaleX: [
          [begin, 0, 'sineOut'],
          [begin + 0.14, size, 'sineIn'],
          [begin + 0.38, 0],
        ],
        scaleY: [
          [begin, 0, 'sineOut'],
          [begin + 0.14, size, 'sineIn'],
          [begin + 0.38, 0],
        ],
        angle: [
          [begin, -20],
          [begin + 0.38, 40],
        ],
      };
      return [`spark${index}`, keys];
    }),
  );
}

/** The whole object hops and sparkles because the room is finished. */
function complete(object: Furniture): AnimationData {
  const parts = object.steps.flat();
  const area = boundsOf(parts.map((part) => part.area));
  return {
    duration: 1.2,
    bones: {
      ...Object.fromEntries(parts.map(({ name }) => [name, shown(name)])),
      line: {
        y: [
          [0, 0, 'sineOut'],
          [0.16, 16, 'sineIn'],
          [0.32, 0],
        ],
        scaleY: [
          [0, 1, 'sineInOut'],
          [0.1, 1.02, 'sineInOut'],
          [0.32, 0.98, 'sineInOut'],
          [0.46, 1],
        ],
      },
      ...sparks(object, area, 0.3),
    },
  };
}
