import { pbMsg } from '../../../src/protocol/messages';
import { Documents } from '../../store/documents';
import type { Transaction } from '../../store/transaction';

export interface Order {
  readonly orderId: string;
  readonly pointType: number;
  readonly payType: number;
  readonly pid: string;
  /** In fen. */
  readonly amount: number;
  readonly rewards: readonly Pick<pbMsg.RewardItem, 'type' | 'itemId' | 'amount'>[];
  /** The channel's id of its payment. */
  readonly linkOrder?: string;
}

/** An order that waits for money on the player's balance at the channel. */
export interface Wish {
  readonly order: Order;
  /** In fen; 0 once it is paid. */
  missing: number;
}

/** One player's orders, on their way from unpaid over paid to finished. */
export interface OrderBook {
  /** How many were ever placed. */
  placed: number;
  /** Those of the till. A channel's are documents of their own. */
  unpaid: Order[];
  /** Those that a channel sells from a balance, oldest first. */
  wishes?: Wish[];
  /** They wait for the game to deliver them. */
  paid: Order[];
  /** The newest finished ones. */
  delivered?: Order[];
  /** Purchases that were logged for a refund, because the player's store held them and the server didn't know them. */
  lost?: string[];
  /** Of all finished orders, in fen. The game adds each further one as it delivers it. */
  total: number;
}

export const orderBooks = new Documents<OrderBook>('order-book');

/** Finished orders are kept for good, by their ids. */
export const receipts = new Documents<Order & { readonly uid: string; readonly time: number }>(
  'receipt',
);

export const loadOrderBook = async (transaction: Transaction, uid: string): Promise<OrderBook> =>
  (await orderBooks.get(transaction, uid)) ?? { placed: 0, unpaid: [], paid: [], total: 0 };

type Good = Pick<pbMsg.NcIapBuy, 'pointType' | 'pid'> & {
  readonly rewards: readonly { readonly itemId: string }[];
};

/** An order of cards is named after their number, so there the cards tell: one in common is enough. */
export function isSameGood(a: Good, b: Good): boolean {
  if (a.pointType !== b.pointType) return false;
  if (a.pointType !== pbMsg.EnPayPointType.MARKET_CARD) return a.pid === b.pid;
  return a.rewards.some(({ itemId }) => b.rewards.some((other) => other.itemId === itemId));
}

/** Whoever asks for it again thinks that the payment failed. */
export const isPaidAndUndelivered = ({ paid }: OrderBook, good: Good): boolean =>
  paid.some((order) => isSameGood(order, good));

export const orderFields = (order: Order) => ({
  ...order,
  rewards: order.rewards.map((reward) => pbMsg.RewardItem.create(reward)),
});
