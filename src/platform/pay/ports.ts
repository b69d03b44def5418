import { hook, slot } from '../../core/port';
import type { pbMsg } from '../../protocol/messages';

/** What the till asks the player to pay, as the server has booked it. */
export interface Bill {
  readonly name: string;
  readonly fen: number;
  readonly rewards: readonly pbMsg.RewardItem[];
}

export type PaymentAnswer = 'pay' | 'cancel' | 'fail';

/** Where a payment needs the player. Each promise settles when its window is gone. */
export const payWindows = slot('payWindows', {
  /** Without a bill it says that nothing can be bought here. */
  showPaymentWindow: async (_bill: Bill | null): Promise<PaymentAnswer> => 'cancel',
  /** Whether to try again after the server could not be reached. */
  askRetry: async (): Promise<boolean> => false,
  /** Whether the player still wants what costs so many yuan by now. */
  confirmNewPrice: async (_yuan: number): Promise<boolean> => false,
  /** `text` is a key of the texts. */
  showMessage: async (_text: string): Promise<void> => {},
  /** Renews a login that has expired; resolves with whether that worked. */
  logInAgain: async (): Promise<boolean> => false,
});

/** All paid orders that the server still waits to see finished, also when there are none. */
export const ordersFound = hook<(orders: readonly pbMsg.PayOrder[]) => void>('pay.ordersFound');

/** A finished order has started or extended a store card. */
export const storeCardsChanged =
  hook<(cards: pbMsg.NsStoreCardData) => void>('pay.storeCardsChanged');
