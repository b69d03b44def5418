import { prize } from './bundles';
import type { Tables } from './rows';

export const events = {
  friendInvites: [1, 3, 5].map((count, index) => ({
    id: String(1140001 + index),
    count,
    inviteReward: prize(5 + index * 2),
  })),
} satisfies Tables;
