import { friendGifts } from './free-gifts';
import type { Tables } from './rows';

export const friendInvites = {
  friendInvites: friendGifts.map(([count, inviteReward], index) => ({
    id: String(1140001 + index),
    count,
    inviteReward,
  })),
} satisfies Tables;
