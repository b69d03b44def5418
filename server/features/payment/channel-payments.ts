import { pbMsg } from '../../../src/protocol/messages';
import type { ChannelName, Payment, Verifier } from '../../channels/verifier';
import type { Context, PlayerContext } from '../../messages/feature';
import { Refusal } from '../../messages/refusal';
import { Documents } from '../../store/documents';
import type { Transaction } from '../../store/transaction';
import { accounts } from '../channel-login';
import { isSoldOnce, mayBuyCard } from '../store-cards';
import { newOrder, orderPrefix } from './new-order';
import { fieldsOf, type Order, type OrderBook, orderBookOf, orderBooks } from './order-book';

const { EnCode, EnPayType } = pbMsg;

/** An order can be paid until the player has placed so many more: a notice may come late. */
const KEPT_ORDERS = 100;

const channels: Readonly<Partial<Record<number, ChannelName>>> = {
  [EnPayType.PAY_TYPE_WX_MIDAS]: 'wechat',
  [EnPayType.PAY_TYPE_WX_APP]: 'wechat',
  [EnPayType.PAY_TYPE_IOS_NATIVE]: 'apple',
  [EnPayType.PAY_TYPE_QQ_MINI_IAP]: 'qq',
  [EnPayType.PAY_TYPE_QUICK]: 'quick',
  [EnPayType.PAY_TYPE_KV]: 'kv',
  [EnPayType.PAY_TYPE_HUAWEI_MINI]: 'huawei',
  [EnPayType.PAY_TYPE_OPPO_MINI]: 'oppo',
  [EnPayType.PAY_TYPE_VIVO_MINI]: 'vivo',
  [EnPayType.PAY_TYPE_ENERGY]: 'qh',
  [EnPayType.PAY_TYPE_WZSDK]: 'wz',
  [EnPayType.PAY_TYPE_TOLSDK]: 'tolv',
};

/** Orders that wait for their channel's notice, by their ids. */
const waiting = new Documents<Order & { readonly uid: string }>('channel-order');
/** Notices that have counted, by "{channel}!{id}": channels repeat them. */
const counted = new Documents<true>('channel-payment');
/** What an account has paid in and not spent, in fen, by "{channel}!{id}". */
const balances = new Documents<number>('channel-balance');

/** No order is taken whose payment this server would never hear of. */
export function verifierOf({ verifiers }: Context, payType: number): Verifier {
  const channel = channels[payType];
  const verifier = channel && verifiers[channel];
  if (!verifier) throw new Refusal(EnCode.CODE_IAP_INVALID_PLAT);
  return verifier;
}

/** Returns the reply to the player who has asked for the order. */
export async function placeAtChannel(
  context: PlayerContext,
  book: OrderBook,
  order: Order,
): Promise<object> {
  if (order.payType === EnPayType.PAY_TYPE_WX_MIDAS) return buyFromBalance(context, book, order);
  const { transaction, player } = context;
  const prepaid = await verifierOf(context, order.payType).prepay(order);
  waiting.put(transaction, order.orderId, { ...order, uid: player.uid });
  await waiting.removeAll(transaction, orderPrefix(player.uid, book.placed - KEPT_ORDERS));
  orderBooks.put(transaction, player.uid, book);
  return pbMsg.NsIapBuy.create({ ...fieldsOf(order), ...prepaid });
}

/** A payment that still comes for one of them is then logged for a refund. */
export const eraseWaitingOrders = (transaction: Transaction, uid: string): Promise<void> =>
  waiting.removeAll(transaction, `${uid}-`);

async function buyFromBalance(context: PlayerContext, book: OrderBook, order: Order) {
  const { transaction, player } = context;
  const account = await accounts.get(transaction, player.uid);
  if (account?.channel !== 'wechat') throw new Refusal(EnCode.CODE_IAP_INVALID_USER_TYPE);
  const key = `wechat!${account.id}`;
  const left = ((await balances.get(transaction, key)) ?? 0) - order.amount;
  if (left < 0) {
    const { pointType, payType, pid } = order;
    const { offerId } = verifierOf(context, payType);
    return pbMsg.NsIapNeedPay.create({ pointType, payType, pid, needBuy: -left, offerId });
  }
  balances.put(transaction, key, left);
  book.paid.push(order);
  orderBooks.put(transaction, player.uid, book);
  return pbMsg.NsIapBuy.create(fieldsOf(order));
}

/**
 * Counts a payment once. Refuses one that fits no order of its channel, is short of the price, or is
 * the second for a card that is sold once: its buyer took the first for failed.
 */
export async function takePayment(
  context: Context,
  channel: ChannelName,
  payment: Payment,
): Promise<void> {
  const { transaction } = context;
  if (await counted.get(transaction, `${channel}!${payment.id}`)) return;
  counted.put(transaction, `${channel}!${payment.id}`, true);
  if ('account' in payment) {
    const key = `${channel}!${payment.account}`;
    balances.put(transaction, key, ((await balances.get(transaction, key)) ?? 0) + payment.fen);
    return;
  }

  const placed =
    'orderId' in payment
      ? await waiting.get(transaction, payment.orderId)
      : await placeByConversation(context, payment);
  if (!placed || channels[placed.payType] !== channel || payment.fen < placed.amount) {
    throw new Refusal(EnCode.CODE_IAP_ORDER_NOT_FOUND);
  }
  const { uid, ...order } = placed;
  const book = await orderBookOf(transaction, uid);
  const isOnItsWay = isSoldOnce(order.pid) && book.paid.some(({ pid }) => pid === order.pid);
  if (isOnItsWay || !(await mayBuyCard(context, uid, order.pid))) {
    throw new Refusal(EnCode.CODE_IAP_ORDER_STATE_NOT_MATCH);
  }
  book.paid.push({ ...order, linkOrder: payment.id });
  orderBooks.put(transaction, uid, book);
  waiting.remove(transaction, order.orderId);
}

async function placeByConversation(
  context: Context,
  { uid, pointType, pid }: Extract<Payment, { uid: string }>,
) {
  const player = await context.findPlayer(uid);
  if (!player || player.isErased) return null;
  const book = await orderBookOf(context.transaction, uid);
  const request = pbMsg.NcIapBuy.create({ pointType, pid, payType: EnPayType.PAY_TYPE_WX_MIDAS });
  const order = await newOrder({ ...context, player, token: '' }, book, request);
  orderBooks.put(context.transaction, uid, book);
  return { ...order, uid };
}
