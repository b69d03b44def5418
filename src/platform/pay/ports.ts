import { hook, slot } from '../../core/port';
import type { pbMsg } from '../../protocol/messages';

/**
 * An order as the server has recorded it. The payment window of the browser build shows it to the
 * player.
 */
export interface Bill {
  readonly name: string;
  readonly fen: number;
  readonly rewards: readonly pbMsg.RewardItem[];
}

export type PaymentAnswer = 'pay' | 'cancel' | 'fail';

/** Windows that may open during a payment. Each promise resolves when its window is closed. */
export const payWindows = slot('payWindows', {
  /**
   * Opens the payment window of the browser build. Without a bill it says that nothing can be
   * bought here.
   */
  showPaymentWindow: async (_bill: Bill | null): Promise<PaymentAnswer> => 'cancel',
  /** Asks the player whether to try again, after the server could not be reached. */
  askRetry: async (): Promise<boolean> => false,
  /** Asks whether the player still wants a good whose price has changed to `_yuan`. */
  confirmNewPrice: async (_yuan: number): Promise<boolean> => false,
  /** `_text` is a key of the language table. */
  showMessage: async (_text: string): Promise<void> => {},
  /** Renews a login that has expired. Returns whether that worked. */
  logInAgain: async (): Promise<boolean> => false,
});

/**
 * Called each time the server has listed the paid orders that aren't finished yet, even if there
 * are none.
 */
export const unfinishedOrdersListed = hook<(orders: readonly pbMsg.PayOrder[]) => void>(
  'pay.unfinishedOrdersListed',
);

/** Called when a finished order has started or extended a store card. */
export const storeCardsChanged =
  hook<(cards: pbMsg.NsStoreCardData) => void>('pay.storeCardsChanged');
