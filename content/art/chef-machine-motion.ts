import type { AnimationData, BoneKeys, Key, SkeletonData } from '../../src/engine/assets/format';
import { machineSize } from './chef-machines';

/**
 * Measures of each machine, from the middle of its lower edge. The fire or the juice begins at the
 * height `inside` and is `height` high. Steam comes out at `vent`. `rattle` is how many degrees the
 * machine swings at work, and `rest` the scale of the fire or the juice when it is idle.
 */
const machines = {
  oven: { inside: 20, height: 64, vent: [42, 146], rattle: 0, rest: 0.45 },
  juicer: { inside: 50, height: 52, vent: [0, 146], rattle: 2.5, rest: 0 },
} as const;

/** Returns keys that lead through these values at even steps. */
const smoothKeys = (seconds: number, ...values: readonly number[]): Key[] =>
  values.map((value, index) => [(seconds * index) / (values.length - 1), value, 'sineInOut']);

const size = (keys: Key[]): BoneKeys => ({ scaleX: keys, scaleY: keys });

/**
 * Skeleton of an oven or a juicer that stands on its origin. Its animations are "wait", "start",
 * "work" and "over".
 */
export function machineRig(atlas: string, name: keyof typeof machines): SkeletonData {
  const { inside, height, vent, rattle, rest } = machines[name];
  const [x, y] = vent;
  const whole = (part: string) => ({
    frame: `${atlas}#${name}/${part}`,
    y: machineSize.height / 2,
  });
  const puff = (begin: number, drift: number): BoneKeys => {
    const keys = (from: number, to: number): Key[] => [
      [begin, from],
      [begin + 0.6, to],
    ];
    const opacity: Key[] = [
      [begin, 0],
      [begin + 0.15, 240],
      [begin + 0.6, 0],
    ];
    return { x: keys(x, x + drift), y: keys(y, y + 30), ...size(keys(0.6, 1.5)), opacity };
  };
  const animations: Record<string, AnimationData> = {
    // An idle machine doesn't move, so that nothing has to be drawn again for it.
    wait: { duration: 1, bones: { inside: size([[0, rest]]) } },
    start: {
      duration: 0.4,
      bones: {
        stand: {
          scaleX: smoothKeys(0.4, 1, 1.1, 0.95, 1),
          scaleY: smoothKeys(0.4, 1, 0.86, 1.08, 1),
        },
        inside: size(smoothKeys(0.4, rest, 1)),
      },
    },
    work: {
      duration: 1,
      bones: {
        stand: {
          angle: smoothKeys(1, ...Array.from({ length: 11 }, (_, beat) => (-1) ** beat * rattle)),
          scaleY: smoothKeys(1, 1, 1.025, 1),
        },
        inside: { scaleY: smoothKeys(1, 1, 1.14, 0.92, 1.1, 1), angle: smoothKeys(1, -3, 3, -3) },
        puff0: puff(0, -8),
        puff1: puff(0.4, 10),
      },
    },
    over: {
      duration: 1.4,
      bones: {
        stand: {
          y: smoothKeys(0.5, 0, 0, 10, 0, 0),
          scaleY: smoothKeys(0.5, 1, 0.93, 1.05, 0.96, 1),
        },
      },
    },
  };
  const dot = { frame: 'gameassets/common-5/common#effect/dot' };
  return {
    bones: [
      { name: 'stand', picture: 'body' },
      { name: 'inside', parent: 'stand', y: inside },
      ...(name === 'juicer' ? [{ name: 'lid', parent: 'stand' }] : []),
      ...['puff0', 'puff1'].map((bone) => ({ name: bone, picture: 'dot', opacity: 0 })),
    ],
    skins: {
      default: {
        body: whole('body'),
        inside: { frame: `${atlas}#${name}/inside`, y: height / 2 },
        ...(name === 'juicer' && { lid: whole('lid') }),
        dot,
      },
    },
    animations,
  };
}
