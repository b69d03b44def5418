import type { AnimationData, BoneKeys, Key, SkeletonData } from '../../../src/engine/assets/format';
import type { Pictures } from '../picture';
import { partPictures } from './furniture-pictures';
import { smoothKeys } from './parts';
import type { Part } from './room-art';

/* Builds a skeleton of the house's cat for scenes of its own. The cat stands on the origin. */

/** Something that the cat wears or has next to it. It is hidden unless an animation shows it. */
export interface Prop extends Part {
  /** The bone to which the prop is attached. A prop without a bone doesn't move with the cat. */
  readonly on?: 'head' | 'cat';
}

export type Motion = Readonly<Record<string, BoneKeys>>;

/** `body` is what `cat` returns for the point 0, 0. `atlas` is the path of the pictures. */
export function catRig(
  atlas: string,
  body: readonly Part[],
  props: readonly Prop[],
  animations: Readonly<Record<string, AnimationData>>,
): { pictures: Pictures; skeleton: SkeletonData } {
  const limbs = body.map((limb): Prop => ({ ...limb, on: 'cat' }));
  const parts = [...limbs, ...props];
  const origin = { x: 0, y: 0 };
  const pivotOf = (name?: string) => parts.find((part) => part.name === name)?.pivot ?? origin;
  const bones = parts.map((part) => {
    const { name, on, behind } = part;
    const [own, parent] = [pivotOf(name), pivotOf(on)];
    return {
      name,
      ...(on && { parent: on }),
      ...(props.includes(part) && { picture: '' }),
      ...(behind && { order: -1 }),
      x: own.x - parent.x,
      y: parent.y - own.y,
    };
  });
  const attachments = parts.flatMap(({ name, area, looks = {} }) => {
    const { x, y } = pivotOf(name);
    const place = { x: area.x + area.width / 2 - x, y: y - area.y - area.height / 2 };
    return [name, ...Object.keys(looks)].map((look) => [
      look,
      { frame: `${atlas}#${look}`, ...place },
    ]);
  });
  return {
    pictures: partPictures(parts),
    skeleton: {
      bones: [{ name: 'cat', picture: '' }, ...bones],
      skins: { default: Object.fromEntries(attachments) },
      animations,
    },
  };
}

const hop = 0.62;

/**
 * The cat crouches, jumps and lands with its whole weight, twice. `up` is the height of a jump,
 * `wide` the swing to each side in degrees.
 */
const jumpMotion = (up: number, wide: number): BoneKeys => ({
  y: times(2, [0, 0], [0.14, 0, 'sineOut'], [0.32, up, 'sineIn'], [0.5, 0], [hop, 0]),
  scaleY: times(2, [0, 1], [0.14, 0.84], [0.24, 1.1], [0.5, 1.02], [0.56, 0.86], [hop, 1]),
  scaleX: times(2, [0, 1], [0.14, 1.1], [0.24, 0.95], [0.5, 1], [0.56, 1.12], [hop, 1]),
  angle: smoothKeys(2 * hop, 0, wide, 0, -wide, 0),
});

const times = (count: number, ...keys: readonly Key[]): Key[] =>
  Array.from({ length: count }, (_, round) =>
    keys.map(([time, value, ease]): Key => {
      const moment = time + round * hop;
      return ease ? [moment, value, ease] : [moment, value];
    }),
  ).flat();

/** Seconds that one round of `danceMotion` takes. */
export const danceTime = 2 * hop;

export const danceMotion: Motion = {
  cat: jumpMotion(46, 5),
  tail: { angle: smoothKeys(danceTime, 0, -16, 10, -16, 0) },
  head: { angle: smoothKeys(danceTime, 0, -7, 0, 7, 0), picture: [[0, 'happy']] },
};

/** Movement of the sad cat, whose head and tail hang down. One round takes two seconds. */
export const mopeMotion: Motion = {
  cat: { scaleY: smoothKeys(2, 0.97, 0.94, 0.97) },
  tail: { angle: smoothKeys(2, -28, -32, -28) },
  head: { y: smoothKeys(2, -5, -9, -5), angle: smoothKeys(2, 5, 8, 5), picture: [[0, 'sad']] },
};
