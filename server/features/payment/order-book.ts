import { pbMsg } from '../../../src/protocol/messages';
import { Documents } from '../../store/documents';
import type { Transaction } from '../../store/transaction';

export interface Order {
  readonly orderId: string;
  readonly pointType: number;
  readonly payType: number;
  readonly pid: string;
  /** Price in fen (a hundredth of a yuan). */
  readonly amount: number;
  readonly rewards: readonly Pick<pbMsg.RewardItem, 'type' | 'itemId' | 'amount'>[];
  /** Id of the payment at the channel. */
  readonly linkOrder?: string;
}

/** An order that waits for money on the player's balance at the channel. */
export interface Wish {
  readonly order: Order;
  /** Amount in fen that the balance lacks; 0 when the order is paid. */
  missing: number;
}

/** The orders of one player: unpaid, paid and finished ones. */
export interface OrderBook {
  /** Number of orders that were ever placed. */
  placed: number;
  /**
   * Unpaid orders of stand-in payments, which replace a channel for testing. Orders that wait for a
   * real channel are stored as documents of their own.
   */
  unpaid: Order[];
  /** Orders that are paid from the player's balance at the channel, oldest first. */
  wishes?: Wish[];
  /** Paid orders that the game has not delivered yet. */
  paid: Order[];
  /** The latest finished orders. */
  delivered?: Order[];
  /**
   * Purchases that the channel's store reports for the player, but that this server doesn't know.
   * They were logged, so that the operator can check and refund them.
   */
  lost?: string[];
  /**
   * Sum of all finished orders, in fen. The game gets it at login, and adds each order that it
   * delivers later.
   */
  total: number;
}

export const orderBooks = new Documents<OrderBook>('order-book');

/** All finished orders, by id. They are kept forever. */
export const receipts = new Documents<Order & { readonly uid: string; readonly time: number }>(
  'receipt',
);

export const loadOrderBook = async (transaction: Transaction, uid: string): Promise<OrderBook> =>
  (await orderBooks.get(transaction, uid)) ?? { placed: 0, unpaid: [], paid: [], total: 0 };

type OrderedGoods = Pick<pbMsg.NcIapBuy, 'pointType' | 'pid'> & {
  readonly rewards: readonly { readonly itemId: string }[];
};

/**
 * Whether two orders are for the same goods. An order of cards has only the number of cards as its
 * `pid`, so the cards themselves are compared, and one in common is enough.
 */
export function areForSameGoods(a: OrderedGoods, b: OrderedGoods): boolean {
  if (a.pointType !== b.pointType) return false;
  if (a.pointType !== pbMsg.EnPayPointType.MARKET_CARD) return a.pid === b.pid;
  return a.rewards.some(({ itemId }) => b.rewards.some((other) => other.itemId === itemId));
}

/**
 * Whether the player has already paid for these goods, but not received them. A player who orders
 * them again probably thinks that the payment has failed.
 */
export const isPaidAndUndelivered = ({ paid }: OrderBook, goods: OrderedGoods): boolean =>
  paid.some((order) => areForSameGoods(order, goods));

export const orderMessageFields = (order: Order) => ({
  ...order,
  rewards: order.rewards.map((reward) => pbMsg.RewardItem.create(reward)),
});
