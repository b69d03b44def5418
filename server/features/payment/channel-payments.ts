import { readPayAttach } from '../../../src/platform/pay/pay-attach';
import { pbMsg } from '../../../src/protocol/messages';
import type { ChannelName, Enquiry, Payment, Quote, Verifier } from '../../channels/verifier';
import type { Context, PlayerContext } from '../../messages/feature';
import { Refusal } from '../../messages/refusal';
import { Documents } from '../../store/documents';
import type { Transaction } from '../../store/transaction';
import { topUpAndPayOrder } from './balance';
import { convertDuplicatesToDiamonds } from './duplicate-goods';
import { createUnsavedOrder, orderPrefix } from './new-order';
import {
  isPaidAndUndelivered,
  loadOrderBook,
  type Order,
  type OrderBook,
  orderBooks,
  orderMessageFields,
} from './order-book';

const { EnCode, EnPayType } = pbMsg;

/**
 * Number of a player's latest orders that are kept until they are paid, because a channel may
 * report a payment late.
 */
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

/** Orders that wait for their channel to report the payment, by order id. */
const waiting = new Documents<Order & { readonly uid: string }>('channel-order');
/** Payments that were counted, by "{channel}!{id}", because channels repeat their notices. */
const counted = new Documents<true>('channel-payment');

/** Payments that were logged for a refund, by "{channel}!{id}". */
const loggedForRefund = new Documents<true>('refused-payment');

/**
 * Maximum number of purchases that one request can ask about. An app store holds at most one open
 * purchase of each product, so the game never needs more.
 */
const MAX_OPEN_PURCHASES = 100;
/**
 * Maximum number of a player's lost purchases that are logged, and the greatest length of their
 * ids. There are limits because a device could invent purchases.
 */
const MAX_LOGGED_PURCHASES = 100;
const LONGEST_ID = 256;

/**
 * Returns the purchases that the app store on the device may forget: those that the server knows,
 * because it then owes the goods or a refund, and lost ones, because they are logged for a refund.
 * Purchases by other players are included, because several players may have used the device.
 */
export async function listClearableAndLogLost(
  context: PlayerContext,
  { payType, linkOrders, lostOrders }: pbMsg.NcIapClearable,
): Promise<object[]> {
  const { transaction } = context;
  const known: string[] = [];
  const lost: string[] = [];
  for (const linkOrder of linkOrders.slice(0, MAX_OPEN_PURCHASES)) {
    const id = `${channels[payType]}!${linkOrder}`;
    const isKnown =
      (await counted.get(transaction, id)) ?? (await loggedForRefund.get(transaction, id));
    if (isKnown) known.push(linkOrder);
    else if (lostOrders.includes(linkOrder)) lost.push(linkOrder);
  }
  const logged = lost.length > 0 ? await logLostPurchases(context, payType, lost) : [];
  return [pbMsg.NsIapClearable.create({ linkOrders: [...known, ...logged] })];
}

/**
 * Logs lost purchases, each only once, so that an operator can refund them: the player may have
 * paid without receiving the goods. Returns the purchases that are in the log.
 */
async function logLostPurchases(
  { transaction, player, verifiers }: PlayerContext,
  payType: number,
  linkOrders: readonly string[],
): Promise<string[]> {
  const channel = channels[payType];
  // Without a verifier, this server isn't informed of payments, so it can't know which purchases
  // are lost.
  if (!channel || !verifiers[channel]) return [];
  const book = await loadOrderBook(transaction, player.uid);
  const logged = book.lost ?? [];
  const added = linkOrders
    .filter((id) => !logged.includes(id) && id.length <= LONGEST_ID)
    .slice(0, MAX_LOGGED_PURCHASES - logged.length);
  for (const id of added) {
    loggedForRefund.put(transaction, `${channel}!${id}`, true);
    console.error(
      `The store of player ${player.uid} holds the purchase ${JSON.stringify(id)} at ${channel}, which this server doesn't know. Check it at ${channel}: if it was paid, it needs a refund.`,
    );
  }
  book.lost = [...logged, ...added];
  if (added.length > 0) orderBooks.put(transaction, player.uid, book);
  return linkOrders.filter((id) => book.lost?.includes(id));
}

export async function rememberRefusedPayment(
  { transaction }: Context,
  channel: ChannelName,
  { id }: Payment,
): Promise<void> {
  loggedForRefund.put(transaction, `${channel}!${id}`, true);
}

/**
 * Returns the verifier of the channel at which this type of payment is made. Refuses the request if
 * there is none, because this server would never learn of the payment.
 */
export function requireVerifier({ verifiers }: Context, payType: number): Verifier {
  const channel = channels[payType];
  const verifier = channel && verifiers[channel];
  if (!verifier) throw new Refusal(EnCode.CODE_IAP_INVALID_PLAT);
  return verifier;
}

export async function placeChannelOrder(
  context: PlayerContext,
  book: OrderBook,
  order: Order,
): Promise<object> {
  const prepaid = await requireVerifier(context, order.payType).prepay(order);
  await storeWaitingOrder(context, context.player.uid, book, order);
  return pbMsg.NsIapBuy.create({ ...orderMessageFields(order), ...prepaid });
}

/**
 * Places an order for goods that a player buys at the channel's customer service. Returns the price
 * that customer service has to collect, or null if the player has already paid.
 */
export async function placeCustomerServiceOrder(
  context: Context,
  { uid, pointType, pid, attach }: Enquiry,
): Promise<Quote | null> {
  const player = await context.findPlayer(uid);
  if (!player || player.isErased) throw new Refusal(EnCode.CODE_IAP_ORDER_NOT_FOUND);
  const book = await loadOrderBook(context.transaction, uid);
  const payType = EnPayType.PAY_TYPE_WX_MIDAS;
  const request = pbMsg.NcIapBuy.create({
    pointType,
    pid,
    payType,
    rewards: readPayAttach(attach),
  });
  if (isPaidAndUndelivered(book, request)) return null;
  const order = await createUnsavedOrder({ ...context, player, token: '' }, book, request);
  await storeWaitingOrder(context, uid, book, order);
  return { orderId: order.orderId, amount: order.amount };
}

async function storeWaitingOrder(
  { transaction }: Context,
  uid: string,
  book: OrderBook,
  order: Order,
): Promise<void> {
  waiting.put(transaction, order.orderId, { ...order, uid });
  await waiting.removeAll(transaction, orderPrefix(uid, book.placed - KEPT_ORDERS));
  orderBooks.put(transaction, uid, book);
}

/**
 * Deletes a player's orders for which no channel has reported a payment yet. If one of these orders
 * is still paid later, the payment is logged for a refund.
 */
export const eraseWaitingOrders = (transaction: Transaction, uid: string): Promise<void> =>
  waiting.removeAll(transaction, `${uid}-`);

/**
 * Marks the order of a payment as paid, or tops up the player's balance. Channels repeat their
 * notices, but a payment counts only once. Refuses a payment that matches no order of the channel,
 * or that is lower than the price.
 */
export async function creditPayment(
  context: Context,
  channel: ChannelName,
  payment: Payment,
): Promise<void> {
  const { transaction } = context;
  if (await counted.get(transaction, `${channel}!${payment.id}`)) return;
  counted.put(transaction, `${channel}!${payment.id}`, true);
  if ('account' in payment) return topUpAndPayOrder(context, channel, payment);

  const placed = await waiting.get(transaction, payment.orderId);
  if (!placed || channels[placed.payType] !== channel || payment.fen < placed.amount) {
    throw new Refusal(EnCode.CODE_IAP_ORDER_NOT_FOUND);
  }
  const { uid, ...order } = placed;
  const book = await loadOrderBook(transaction, uid);
  book.paid.push({
    ...(await convertDuplicatesToDiamonds(context, uid, book, order)),
    linkOrder: payment.id,
  });
  orderBooks.put(transaction, uid, book);
  waiting.remove(transaction, order.orderId);
  if (await loggedForRefund.get(transaction, `${channel}!${payment.id}`)) {
    console.log(
      `The purchase ${JSON.stringify(payment.id)} at ${channel} needs no refund: it is paid after all, and player ${uid} gets the goods.`,
    );
  }
}
