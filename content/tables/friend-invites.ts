import { itemIdOf } from './chain';
import { wand } from './main-chains';
import { diamonds, energy, items, type RewardBundles } from './reward';
import type { Tables } from './rows';

/**
 * Rewards for inviting friends. `count` is the number of friends who started to play through the
 * player's link.
 */
const goals = [
  { id: '1140001', count: 1, inviteReward: '230931' },
  { id: '1140002', count: 3, inviteReward: '230932' },
  { id: '1140003', count: 5, inviteReward: '230933' },
];

export const friendInviteBundles: RewardBundles = {
  230931: [energy(100), diamonds(20)],
  230932: [energy(200), diamonds(50)],
  230933: [diamonds(100), items(itemIdOf(wand, 1), 2)],
};

export const friendInvites = { friendInvites: goals } satisfies Tables;
