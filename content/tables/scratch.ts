import { ScratchGroup } from '../../src/events/scratch/scratch-define';
import { itemIdOf } from './chain';
import { power, star } from './main-chains';
import { diamonds, energy, items, type Reward, type RewardBundles, stars } from './reward';
import type { Tables } from './rows';

const { BIG, SECOND, SMALL } = ScratchGroup;

/**
 * Prizes of the scratch cards. A big prize is worth about as much as one sitting. Players who take
 * a new card after each big prize win about 14 energy per ticket, and spend ten times as much to
 * earn the ticket. The second prizes take turns from card to card.
 */
const prizes: readonly (readonly [
  id: number,
  group: ScratchGroup,
  weight: number,
  reward: Reward,
])[] = [
  [1710001, BIG, 35, energy(100)],
  [1710002, BIG, 25, diamonds(10)],
  [1710003, BIG, 20, energy(120)],
  [1710004, BIG, 12, diamonds(12)],
  [1710005, BIG, 8, energy(150)],
  [1710006, SECOND, 1, energy(5)],
  [1710007, SECOND, 1, diamonds(1)],
  [1710008, SECOND, 1, items(itemIdOf(power, 3))],
  [1710009, SECOND, 1, items(itemIdOf(star, 3))],
  [1710010, SMALL, 50, energy(1)],
  [1710011, SMALL, 25, energy(2)],
  [1710012, SMALL, 5, energy(3)],
  [1710013, SMALL, 20, stars(1)],
];

/** Returns the id of the reward bundle for a prize. Both ids end with the same two digits. */
const bundleIdOf = (id: number): number => 237100 + (id % 100);

export const scratchBundles: RewardBundles = Object.fromEntries(
  prizes.map(([id, , , reward]) => [bundleIdOf(id), [reward]]),
);

export const scratch = {
  scratchs: prizes.map(([id, group, weight]) => ({
    id: String(id),
    type: 1,
    group,
    propId: String(bundleIdOf(id)),
    weight,
  })),
} satisfies Tables;
