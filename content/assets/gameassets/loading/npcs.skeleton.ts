import type {
  AttachmentData,
  BoneData,
  BoneKeys,
  Key,
  SkeletonData,
} from '../../../../src/engine/assets/format';
import { type AtStall, npcsAtStall, stallSize } from '../../../art/stall';

const atlas = 'gameassets/loading/people';
/** Duration of the animation in seconds. The NPCs breathe at different times within it. */
const round = 4.8;

/**
 * Converts a position on the stall, measured from its upper left corner, to one that is measured
 * from its middle, with y upwards.
 */
const upFrom = ({ x, y }: AtStall): readonly [x: number, y: number] => [
  x - stallSize.width / 2,
  stallSize.height / 2 - y,
];

/**
 * Distances of the pivots below the middle of the face, relative to the size of the face. The head
 * turns around the chin, and the body grows from its lower end.
 */
const chinBelowFace = 0.36;
const footBelowFace = 1;

const bones = npcsAtStall.flatMap((person): BoneData[] => {
  const [x, y] = upFrom(person);
  const { id, size } = person;
  return [
    { name: `${id}/body`, x, y: y - size * footBelowFace },
    { name: `${id}/head`, x, y: y - size * chinBelowFace },
  ];
});

const pictures = Object.fromEntries(
  npcsAtStall.flatMap(({ id, size }): [string, AttachmentData][] => [
    [`${id}/body`, { frame: `${atlas}#${id}/body`, y: size * 0.75 }],
    [`${id}/head`, { frame: `${atlas}#${id}/head`, y: size * chinBelowFace }],
  ]),
);

/**
 * Keys for a movement from one value to another and back. `begin` is the part of the movement that
 * is already over at the start.
 */
function wave(from: number, to: number, begin: number): Key[] {
  const value = (part: number) => from + (to - from) * (0.5 - 0.5 * Math.cos(2 * Math.PI * part));
  return [0, 1, 2, 3, 4, 5, 6, 7, 8].map((step) => [
    (round * step) / 8,
    Math.round(value(begin + step / 8) * 1000) / 1000,
  ]);
}

const idle = Object.fromEntries(
  npcsAtStall.flatMap(({ id, size }, index): [string, BoneKeys][] => {
    const begin = (index * 0.37) % 1;
    const chin = upFrom(npcsAtStall[index]!)[1] - size * chinBelowFace;
    return [
      [`${id}/body`, { scaleY: wave(1, 1.025, begin) }],
      [
        `${id}/head`,
        { y: wave(chin, chin + size * 0.02, begin), angle: wave(-2.5, 3.5, begin + 0.3) },
      ],
    ];
  }),
);

/** The NPCs wait behind the stall while the game loads. */
export const npcs: SkeletonData = {
  bones,
  skins: { default: pictures },
  animations: { idle: { duration: round, bones: idle } },
};
