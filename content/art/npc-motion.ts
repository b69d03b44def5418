import type { AnimationData, BoneKeys, Key, SkeletonData } from '../../src/engine/assets/format';
import type { NpcId } from './npc';

const atlas = 'gameassets/tasknpcspine-4/npcs';

/**
 * Where an NPC stands (`foot`) and where its head turns (`chin`), as y coordinates from the middle
 * of its pictures, with y up.
 */
const foot = -90;
const chin = -16;

/** Position and size in which an NPC is hidden behind a counter. */
const hidden = { y: -62, scale: 0.34 } as const;

/**
 * Returns keys for a motion that starts at `begin` and lasts `seconds`. The time of each given key
 * is a share of the motion, from 0 to 1.
 */
const keys = (begin: number, seconds: number, ...shares: readonly Key[]): Key[] =>
  shares.map(([share, value, ...ease]) => [begin + share * seconds, value, ...ease]);

/** A hop that squashes the body like something soft and heavy. */
const hop = (begin: number, height: number, seconds: number) => ({
  y: keys(begin, seconds, [0.14, 0, 'sineOut'], [0.46, height, 'sineIn'], [0.78, 0]),
  scaleX: squash(begin, seconds, 1.07, 0.97, 1.05),
  scaleY: squash(begin, seconds, 0.9, 1.05, 0.93),
});

const squash = (begin: number, seconds: number, crouch: number, top: number, land: number): Key[] =>
  keys(
    begin,
    seconds,
    [0, 1, 'sineOut'],
    [0.14, crouch, 'sineOut'],
    [0.46, top, 'sineIn'],
    [0.78, land, 'sineOut'],
    [0.98, 1],
  );

const sway = (seconds: number, ...shares: readonly (readonly [share: number, value: number])[]) =>
  keys(0, seconds, ...shares.map(([share, value]): Key => [share, value, 'sineInOut']));

const moving = (duration: number, stand: BoneKeys, head: BoneKeys = {}): AnimationData => ({
  duration,
  bones: { stand, head },
});

const first = hop(0, 26, 0.42);
const second = hop(0.42, 16, 0.36);

const animations: SkeletonData['animations'] = {
  // Breathes, and looks at the board.
  NormalIdle1: moving(
    2.2,
    { scaleY: sway(2.2, [0, 1], [0.32, 1.025], [0.68, 1]) },
    {
      angle: sway(2.2, [0.05, 0], [0.36, -4], [0.6, -4], [1, 0]),
      y: sway(2, [0, 0], [0.4, 2], [1, 0]),
    },
  ),
  // Curious: the head goes from side to side.
  NormalIdle2: moving(
    1.3,
    {},
    { angle: sway(1.3, [0, 0], [0.23, 8], [0.54, -7], [0.85, 2], [1, 0]) },
  ),
  // Pleased: two hops.
  NormalIdle3: moving(
    0.78,
    {
      y: [...first.y, ...second.y],
      scaleX: [...first.scaleX, ...second.scaleX],
      scaleY: [...first.scaleY, ...second.scaleY],
    },
    { angle: sway(0.78, [0, 0], [0.25, 7], [0.7, -7], [1, 0]) },
  ),
  Hop: moving(0.5, hop(0, 22, 0.5)),
  // Rises from behind the counter. `Hide` goes back down.
  Show: moving(0.36, {
    y: keys(0, 0.36, [0, hidden.y, 'backOut'], [1, 0]),
    scaleX: keys(0, 0.3, [0, hidden.scale, 'backOut'], [1, 1]),
    scaleY: keys(0, 0.36, [0, hidden.scale, 'backOut'], [1, 1]),
  }),
  Hide: moving(0.2, {
    y: keys(0, 0.2, [0, 0, 'sineIn'], [1, hidden.y]),
    scaleX: keys(0, 0.2, [0, 1, 'sineIn'], [1, hidden.scale]),
    scaleY: keys(0, 0.2, [0, 1, 'sineIn'], [1, hidden.scale]),
  }),
};

/**
 * Skeleton of an NPC at a counter, with its animations. `outfits` is the number of further outfits,
 * whose skins are named from "1" upwards.
 */
export const npcMotion = (id: NpcId, outfits = 0): SkeletonData => ({
  bones: [
    { name: 'stand', picture: '' },
    { name: 'body', parent: 'stand', y: -foot },
    { name: 'head', parent: 'body', y: chin },
  ],
  skins: {
    default: {
      body: { frame: `${atlas}#${id}/body` },
      head: { frame: `${atlas}#${id}/head`, y: -chin },
    },
    ...Object.fromEntries(
      Array.from({ length: outfits }, (_, index) => [
        index + 1,
        { body: { frame: `${atlas}#${id}/body-${index + 1}` } },
      ]),
    ),
  },
  animations,
});
