import type { Key, SkeletonData } from '../../src/engine/assets/format';
import { largeIcon } from './offer-scene';
import type { Pictures } from './picture';

const atlas = 'remote/-views/limitgift/treats';

/** Icons that each gift shows: in the middle, at the left and at the right. */
const treats = {
  picnic: ['basket', 'sandwich', 'watermelon'],
  tea: ['teapot', 'dango', 'moon-cake'],
  party: ['birthday-cake', 'party-popper', 'wrapped-gift'],
} as const;

export type LimitGiftLook = keyof typeof treats;

export const treatPictures: Pictures = Object.fromEntries(
  Object.values(treats).flatMap((names) =>
    names.map((name, index) => [name, largeIcon(name, index === 0 ? 220 : 120)]),
  ),
);

const hop = (begin: number): Key[] => [
  [begin, 0, 'sineOut'],
  [begin + 0.22, 24, 'sineIn'],
  [begin + 0.44, 0],
];

/**
 * Skeleton in which the treats hop one after the other. Its only animation has the same name as the
 * skeleton.
 */
export function treatMotion(look: LimitGiftLook): SkeletonData {
  const [middle, left, right] = treats[look];
  return {
    bones: [
      { name: 'middle', y: 118 },
      { name: 'left', x: -128, y: 62, angle: 8 },
      { name: 'right', x: 128, y: 62, angle: -8 },
    ],
    skins: {
      default: {
        middle: { frame: `${atlas}#${middle}` },
        left: { frame: `${atlas}#${left}` },
        right: { frame: `${atlas}#${right}` },
      },
    },
    animations: {
      [look]: {
        duration: 2.4,
        bones: { left: { y: hop(0) }, middle: { y: hop(0.15) }, right: { y: hop(0.3) } },
      },
    },
  };
}
