import { hook, slot } from '../../core/port';
import type { ResourceOptions } from '../../player/resource-change';
import type { pbMsg } from '../../protocol/messages';

/** What is special about the orders of one point type. `count` and `grant` go into one save. */
export interface Fulfilment {
  /** The rewards that the order brings by now, in place of its own. The other members get these. */
  currentRewards?(order: pbMsg.PayOrder): pbMsg.RewardItem[];
  /** Before the goods: purchase counters, and whatever else the order moves on. */
  countPurchase?(order: pbMsg.PayOrder): void;
  /** In place of granting each reward. */
  grant?(order: pbMsg.PayOrder, options: ResourceOptions): void;
  /** The text key of what the rewards are for, where they are not what was bought. */
  rewardNoteKey?(order: pbMsg.PayOrder): string | undefined;
  /** In place of the reward window. */
  showRewards?(order: pbMsg.PayOrder): void;
  /** The reward window has closed. */
  afterRewardWindow?(order: pbMsg.PayOrder): void;
}

export const fulfilments = slot<Partial<Record<pbMsg.EnPayPointType, Fulfilment>>>(
  'fulfilments',
  {},
);

/** The player has the goods of a paid order, and they are saved. Sent once for each order. */
export const orderGranted = hook<(order: pbMsg.PayOrder) => void>('fulfilment.orderGranted');
