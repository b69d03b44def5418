import type {
  AnimationData,
  AttachmentData,
  BoneData,
  BoneKeys,
  Key,
  SkeletonData,
} from '../../../../../src/engine/assets/format';

const common = 'gameassets/common-5/common';
const rays = [0, 1, 2, 3, 4, 5, 6].map((index) => `ray_${index}`);

const bones: BoneData[] = [
  { name: 'glow', color: '#FFE08A' },
  { name: 'ring', color: '#FFF3B8' },
  ...rays.map((name, index): BoneData => ({ name, color: index % 2 ? '#FFFFFF' : '#FFD84D' })),
  { name: 'lock', picture: '', y: 24 },
];

const pictures: Record<string, AttachmentData> = {
  glow: { frame: `${common}#glow` },
  ring: { frame: `${common}#effect/ring` },
  ...Object.fromEntries(rays.map((name) => [name, { frame: `${common}#effect/spark` }])),
  lock: { frame: `${common}#badge/lock` },
};

/** Seconds that the burst lasts, without the lock that opens before it in one animation. */
const seconds = 0.36;

/** Keys for the size of a picture, which stays invisible until `begin`. */
const sized = (begin: number, ...keys: Key[]): BoneKeys => {
  const all: Key[] = [...(begin > 0 ? [[0, 0, 'step'] as const] : []), ...keys];
  return { scaleX: all, scaleY: all };
};

function fly(begin: number, index: number): BoneKeys {
  const turn = (index / rays.length) * 2 * Math.PI + 0.4;
  const reach = index % 2 ? 62 : 78;
  const end = begin + seconds;
  return {
    ...sized(begin, [begin, 0.4], [begin + 0.12, 0.9], [end, 0]),
    x: [
      [begin, 0, 'quadOut'],
      [end, reach * Math.cos(turn)],
    ],
    y: [
      [begin, 0, 'quadOut'],
      [end, reach * Math.sin(turn)],
    ],
    angle: [
      [begin, 0],
      [end, 90],
    ],
  };
}

const spread = (begin: number, from: number, to: number): BoneKeys => ({
  ...sized(begin, [begin, from, 'quadOut'], [begin + seconds, to]),
  opacity: [
    [begin, 255],
    [begin + seconds / 2, 230],
    [begin + seconds, 0],
  ],
});

const burstAt = (begin: number): AnimationData['bones'] => ({
  glow: spread(begin, 0.3, 0.95),
  ring: spread(begin, 0.25, 0.85),
  ...Object.fromEntries(rays.map((name, index) => [name, fly(begin, index)])),
});

/** Seconds in which the lock grows and shakes before it disappears. */
const opens = 0.55;
const lock: BoneKeys = {
  picture: [
    [0, 'lock'],
    [opens, ''],
  ],
  scaleX: [
    [0, 0.8, 'backOut'],
    [0.2, 1.7],
  ],
  scaleY: [
    [0, 0.8, 'backOut'],
    [0.2, 1.7],
  ],
  angle: [0, 14, -14, 12, -12, 8, 0].map((angle, index): Key => [0.2 + index * 0.055, angle]),
};

/**
 * A burst of light with a ring and sparks, shown where something arrives. The animation "Hit3" is
 * for a new tab, and begins with a lock that opens.
 */
export const burst: SkeletonData = {
  bones,
  skins: { default: pictures },
  animations: {
    animation: { duration: seconds, bones: burstAt(0), mix: 0 },
    Hit3: {
      duration: opens + seconds,
      bones: { ...burstAt(opens), lock },
      events: [{ time: opens, name: 'CardNew' }],
      mix: 0,
    },
  },
};
