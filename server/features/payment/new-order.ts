import { randomBytes } from 'node:crypto';
import { pbMsg } from '../../../src/protocol/messages';
import type { PlayerContext } from '../../messages/feature';
import { Refusal } from '../../messages/refusal';
import type { Order, OrderBook } from './order-book';
import { products } from './products';

/** Returns the prefix of an order's id. Random characters follow it. */
export const orderPrefix = (uid: string, number: number): string => `${uid}-${number}-`;

/**
 * Creates an order with the price of the goods and the book's next number. The caller must store
 * the order and the book. The id ends with random characters, because a server that was restored
 * from a backup uses the same numbers again. With equal ids, the game would take a new order for an
 * old one that it has already delivered.
 */
export async function createUnsavedOrder(
  context: PlayerContext,
  book: OrderBook,
  request: pbMsg.NcIapBuy,
): Promise<Order> {
  const { pointType, payType, pid } = request;
  const goods = await products[pointType as pbMsg.EnPayPointType]?.(context, request);
  if (!goods || goods.fen <= 0 || goods.rewards.length === 0) {
    throw new Refusal(pbMsg.EnCode.CODE_IAP_INVALID_INFO);
  }
  return {
    orderId: orderPrefix(context.player.uid, ++book.placed) + randomBytes(4).toString('hex'),
    pointType,
    payType,
    pid,
    amount: goods.fen,
    rewards: goods.rewards.map(({ type, itemId, amount }) => ({ type, itemId, amount })),
  };
}
