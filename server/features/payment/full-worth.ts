import { diamondsFor } from '../../../src/platform/pay/price';
import { pbMsg } from '../../../src/protocol/messages';
import type { Context } from '../../messages/feature';
import { isSoldOnce, mayBuyCard } from '../store-cards';
import type { Order, OrderBook } from './order-book';
import { fundOf } from './products';

/**
 * A paid order as it is delivered. What is sold only once, and is the player's or on its way by
 * now, comes as diamonds of its full price: its buyer took the first payment for failed.
 */
export async function atFullWorth(
  context: Context,
  uid: string,
  book: OrderBook,
  order: Order,
): Promise<Order> {
  if (!(await isBought(context, uid, book, order.pid))) return order;
  const { REWARD_TYPE_DIAMOND: type } = pbMsg.EnRewardType;
  const rewards = [{ type, itemId: '', amount: diamondsFor(order.amount) }];
  return { ...order, pointType: pbMsg.EnPayPointType.POINT_SHOP, rewards };
}

async function isBought(
  context: Context,
  uid: string,
  book: OrderBook,
  id: string,
): Promise<boolean> {
  const fund = fundOf(id);
  if (!fund && !isSoldOnce(id)) return false;
  if (book.paid.some(({ pid }) => pid === id)) return true;
  if (!fund) return !(await mayBuyCard(context, uid, id));
  const record = await (await context.findPlayer(uid))?.readRecord();
  return record?.shopData?.[fund.saved]?.isPaied ?? false;
}
