import { hook } from '../../core/port';
import type { pbMsg } from '../../protocol/messages';

export const eventHooks = {
  /** A run has ended, and the player has got what its record still held. */
  paidOut: hook<(rewards: readonly pbMsg.RewardItem[]) => void>('events.paidOut'),
};
