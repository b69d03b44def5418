import { hook, slot } from '../../core/port';
import type { ResourceOptions } from '../../player/resource-change';
import type { pbMsg } from '../../protocol/messages';

/**
 * How orders of one kind (`EnPayPointType`) differ from all others. The changes of `countPurchase`
 * and `grant` are saved together.
 */
export interface Fulfilment {
  /**
   * Returns the rewards that the order gives if it is delivered now. They replace the order's own
   * rewards, because some of those may have become useless to the player. All other functions
   * receive the order with the new rewards.
   */
  currentRewards?(order: pbMsg.PayOrder): pbMsg.RewardItem[];
  /**
   * Called before the goods are granted. Counts the purchase, and updates whatever else depends on
   * it.
   */
  countPurchase?(order: pbMsg.PayOrder): void;
  /** Grants the goods. Without this function, each reward is granted separately. */
  grant?(order: pbMsg.PayOrder, options: ResourceOptions): void;
  /**
   * Returns the text key of a note that explains the rewards if they aren't what the player bought.
   */
  rewardNoteKey?(order: pbMsg.PayOrder): string | undefined;
  /** Shows the rewards instead of the usual reward window. */
  showRewards?(order: pbMsg.PayOrder): void;
  /** Called when the player has closed the usual reward window. */
  afterRewardWindow?(order: pbMsg.PayOrder): void;
}

export const fulfilments = slot<Partial<Record<pbMsg.EnPayPointType, Fulfilment>>>(
  'fulfilments',
  {},
);

/**
 * The goods of a paid order are about to be granted, so the player's balances don't include them
 * yet. Emitted once for each order.
 */
export const orderAccepted = hook<(order: pbMsg.PayOrder) => void>('fulfilment.orderAccepted');

/** The goods of a paid order have been granted and saved. Emitted once for each order. */
export const orderGranted = hook<(order: pbMsg.PayOrder) => void>('fulfilment.orderGranted');
