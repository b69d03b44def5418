import { compensationDiamonds } from '../../../src/platform/pay/price';
import { pbMsg } from '../../../src/protocol/messages';
import type { Context } from '../../messages/feature';
import { canBuyStoreCard, isSoldOnce } from '../store-cards';
import { isPaidAndUndelivered, type Order, type OrderBook } from './order-book';
import { findFund } from './products';

/**
 * Returns a paid order as the player will get it. Goods that are sold only once become diamonds of
 * the same value if the player already has them, or has paid for them in another order. This
 * happens when a buyer believes that the first payment failed, or has bought the same goods as a
 * guest.
 */
export async function convertDuplicatesToDiamonds(
  context: Context,
  uid: string,
  book: OrderBook,
  order: Order,
): Promise<Order> {
  if (!(await isAlreadyBought(context, uid, book, order))) return order;
  const { REWARD_TYPE_DIAMOND: type } = pbMsg.EnRewardType;
  const rewards = [{ type, itemId: '', amount: compensationDiamonds(order.amount) }];
  return { ...order, pointType: pbMsg.EnPayPointType.POINT_SHOP, rewards };
}

async function isAlreadyBought(
  context: Context,
  uid: string,
  book: OrderBook,
  order: Order,
): Promise<boolean> {
  const id = order.pid;
  const fund = findFund(id);
  if (!fund && !isSoldOnce(id)) return false;
  if (isPaidAndUndelivered(book, order)) return true;
  if (!fund) return !(await canBuyStoreCard(context, uid, id));
  const record = await (await context.findPlayer(uid))?.readRecord();
  return record?.shopData?.[fund.saved]?.isPaied ?? false;
}
