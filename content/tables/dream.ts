import { itemIdOf } from './chain';
import { gift, hourglass, wand } from './main-chains';
import { diamonds, energy, items, type Reward, type RewardBundles } from './reward';
import type { Tables } from './rows';

/**
 * Id, stars earned since the start of the run, and the reward for them. A daily player reaches the
 * final target on the sixth or seventh day.
 */
const targets: readonly (readonly [id: number, score: number, reward: Reward])[] = [
  [1850001, 80, energy(10)],
  [1850002, 250, items(itemIdOf(gift, 3))],
  [1850003, 550, diamonds(5)],
  [1850004, 950, energy(60)],
  [1850005, 1400, items(itemIdOf(gift, 4))],
  [1850006, 1900, diamonds(8)],
  [1850007, 2400, items(itemIdOf(gift, 5))],
  [1850008, 2950, items(itemIdOf(hourglass, 1))],
  [1850009, 3500, items(itemIdOf(wand, 1))],
];

export const DREAM_TARGETS = targets.length;

const FIRST_BUNDLE = 238501;

export const dreamBundles: RewardBundles = Object.fromEntries(
  targets.map(([, , reward], index) => [FIRST_BUNDLE + index, [reward]]),
);

export const dream = {
  dreams: targets.map(([id, score], index) => ({
    id: String(id),
    index: index + 1,
    propID: String(FIRST_BUNDLE + index),
    score,
  })),
} satisfies Tables;
