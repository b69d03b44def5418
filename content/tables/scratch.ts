import { ScratchGroup } from '../../src/events/scratch/scratch-define';
import { itemOf } from './chain';
import { power, star } from './main-chains';
import { type Bundles, diamonds, energy, items, type Reward, stars } from './reward';
import type { Tables } from './rows';

const { BIG, SECOND, SMALL } = ScratchGroup;

/**
 * A big prize is worth a sitting. Who changes the card at each gets about 14 energy a ticket, which
 * takes ten times that. Second prizes take turns.
 */
const prizes: readonly (readonly [group: ScratchGroup, weight: number, reward: Reward])[] = [
  [BIG, 35, energy(100)],
  [BIG, 25, diamonds(10)],
  [BIG, 20, energy(120)],
  [BIG, 12, diamonds(12)],
  [BIG, 8, energy(150)],
  [SECOND, 1, energy(5)],
  [SECOND, 1, diamonds(1)],
  [SECOND, 1, items(itemOf(power, 3))],
  [SECOND, 1, items(itemOf(star, 3))],
  [SMALL, 50, energy(1)],
  [SMALL, 25, energy(2)],
  [SMALL, 5, energy(3)],
  [SMALL, 20, stars(1)],
];

const bundleId = (index: number): number => 237101 + index;

export const scratchBundles: Bundles = Object.fromEntries(
  prizes.map(([, , reward], index) => [bundleId(index), [reward]]),
);

export const scratch = {
  scratchs: prizes.map(([group, weight], index) => ({
    id: String(1710001 + index),
    type: 1,
    group,
    propId: String(bundleId(index)),
    weight,
  })),
} satisfies Tables;
