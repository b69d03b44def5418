import type {
  AttachmentData,
  BoneData,
  BoneKeys,
  Key,
  SkeletonData,
} from '../../../../src/engine/assets/format';
import { type AtStall, npcsAtStall, stallSize } from '../../../art/stall';

const atlas = 'gameassets/loading/people';
/** In seconds. All of them breathe at their own time. */
const round = 4.8;

/** From the middle of the stall's box, up. */
const upFrom = ({ x, y }: AtStall): readonly [x: number, y: number] => [
  x - stallSize.width / 2,
  stallSize.height / 2 - y,
];

/** The head turns round the chin, and the body grows from its foot. */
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

/** Up and down once, beginning at its share of the way. */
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

/** Everybody waits behind the stall until it opens. */
export const npcs: SkeletonData = {
  bones,
  skins: { default: pictures },
  animations: { idle: { duration: round, bones: idle } },
};
