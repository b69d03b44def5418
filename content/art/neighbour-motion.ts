import type { BoneKeys, Key, SkeletonData } from '../../src/engine/assets/format';
import type { NeighbourId } from './neighbour';

const atlas = 'gameassets/tasknpcspine-4/neighbours';

/** From the middle of the pictures: they stand on their foot, and the head turns round the chin. */
const foot = -90;
const chin = -16;

/** So far below, and so small, that a counter hides them. */
const hidden = { y: -62, scale: 0.34 } as const;

const animation = (duration: number, bones: Readonly<Record<string, BoneKeys>>) => ({
  duration,
  bones,
});

/** Up and down again in so many seconds, with the weight of something soft. */
function hop(begin: number, height: number, seconds: number): { y: Key[]; x: Key[]; s: Key[] } {
  const [crouch, top, land, end] = [0.14, 0.46, 0.78, 1].map((part) => begin + part * seconds);
  return {
    y: [
      [begin, 0],
      [crouch ?? 0, 0, 'sineOut'],
      [top ?? 0, height, 'sineIn'],
      [land ?? 0, 0],
    ],
    s: [
      [begin, 1, 'sineOut'],
      [crouch ?? 0, 0.9, 'sineOut'],
      [top ?? 0, 1.05, 'sineIn'],
      [land ?? 0, 0.93, 'sineOut'],
      [end ?? 0, 1],
    ],
    x: [
      [begin, 1, 'sineOut'],
      [crouch ?? 0, 1.07, 'sineOut'],
      [top ?? 0, 0.97, 'sineIn'],
      [land ?? 0, 1.05, 'sineOut'],
      [end ?? 0, 1],
    ],
  };
}

const once = hop(0, 22, 0.5);
const first = hop(0, 26, 0.42);
const second = hop(0.42, 16, 0.36);

/** How somebody of the lane stands at a counter, greets, is pleased and goes. */
export function neighbourMotion(id: NeighbourId): SkeletonData {
  return {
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
    },
    animations: {
      // Breathes, and looks at the board.
      NormalIdle1: animation(2.2, {
        stand: {
          scaleY: [
            [0, 1, 'sineInOut'],
            [0.7, 1.025, 'sineInOut'],
            [1.5, 1],
          ],
        },
        head: {
          angle: [
            [0.1, 0, 'sineInOut'],
            [0.8, -4, 'sineInOut'],
            [1.3, -4, 'sineInOut'],
            [2.2, 0],
          ],
          y: [
            [0, 0, 'sineInOut'],
            [0.8, 2, 'sineInOut'],
            [2, 0],
          ],
        },
      }),
      // Curious: the head goes from side to side.
      NormalIdle2: animation(1.3, {
        head: {
          angle: [
            [0, 0, 'sineInOut'],
            [0.3, 8, 'sineInOut'],
            [0.7, -7, 'sineInOut'],
            [1.1, 2, 'sineInOut'],
            [1.3, 0],
          ],
        },
      }),
      // Pleased: two hops.
      NormalIdle3: animation(0.78, {
        stand: {
          y: [...first.y, ...second.y],
          scaleX: [...first.x.slice(0, -1), ...second.x],
          scaleY: [...first.s.slice(0, -1), ...second.s],
        },
        head: {
          angle: [
            [0, 0, 'sineInOut'],
            [0.2, 7, 'sineInOut'],
            [0.56, -7, 'sineInOut'],
            [0.78, 0],
          ],
        },
      }),
      Hop: animation(0.5, { stand: { y: once.y, scaleX: once.x, scaleY: once.s } }),
      Show: animation(0.36, {
        stand: {
          y: [
            [0, hidden.y, 'backOut'],
            [0.36, 0],
          ],
          scaleX: [
            [0, hidden.scale, 'backOut'],
            [0.3, 1],
          ],
          scaleY: [
            [0, hidden.scale, 'backOut'],
            [0.36, 1],
          ],
        },
      }),
      Hide: animation(0.2, {
        stand: {
          y: [
            [0, 0, 'sineIn'],
            [0.2, hidden.y],
          ],
          scaleX: [
            [0, 1, 'sineIn'],
            [0.2, hidden.scale],
          ],
          scaleY: [
            [0, 1, 'sineIn'],
            [0.2, hidden.scale],
          ],
        },
      }),
    },
  };
}
