import { pbMsg } from '../../../src/protocol/messages';
import { type Feature, forPlayer, type PlayerContext } from '../../messages/feature';
import { Refusal } from '../../messages/refusal';
import type { Transaction } from '../../store/transaction';
import { leftGuests } from '../channel-login';
import { canPayOut } from '../older-games';
import { takeUpload } from '../save';
import { startCards, tellCards } from '../store-cards';
import { askAgain } from './balance';
import { clearable, eraseWaitingOrders, placeAtChannel, verifierOf } from './channel-payments';
import { noteDelivery, reopenLost } from './deliveries';
import { atFullWorth } from './full-worth';
import { newOrder } from './new-order';
import {
  fieldsOf,
  isOnItsWay,
  isSameGood,
  type Order,
  type OrderBook,
  orderBookOf,
  orderBooks,
  receipts,
} from './order-book';

const { EnCode, EnPayType } = pbMsg;

/** Older orders that nobody paid are dropped. */
const KEPT_UNPAID = 20;
/** The `userType` of the pay tags. */
const userTypes = { neverPaid: 1, paid: 2 } as const;

/**
 * Purchases for money: an order is placed, paid at its channel, found by the game, and finished. A damaged
 * order book holds up these steps, as it may hold what is paid and not delivered, but neither logins nor saves.
 */
export const payment: Feature = {
  routes: [
    forPlayer(pbMsg.NcIapBuy, place),
    forPlayer(pbMsg.NcTillPay, payAtTill),
    forPlayer(pbMsg.NcIapSearchBillOrder, search),
    forPlayer(pbMsg.NcIapFinishBuy, finish),
    forPlayer(pbMsg.NcIapClearable, clearable),
  ],

  async onLogin({ transaction, tables }, { uid }) {
    const book = await orderBooks.getIntact(transaction, uid);
    const total = book?.total ?? (await totalOf(transaction, uid));
    const userType = total > 0 || book?.paid.length ? userTypes.paid : userTypes.neverPaid;
    const tag = tables.payTags.find((row) => row.userType === userType)?.id;
    return [pbMsg.NsPayTagData.create({ tag, rechargeAmount: total })];
  },

  /** Only the first save of a session, or of a device, can be of another copy. */
  async onSaved({ transaction, player }, { xyzData, resourceData }) {
    if (!xyzData || !resourceData) return;
    const book = await orderBooks.getIntact(transaction, player.uid);
    const granted = resourceData.orderData?.storeOrder ?? [];
    if (book && reopenLost(book, granted)) orderBooks.put(transaction, player.uid, book);
  },

  // Receipts stay: the books must add up.
  async onErase({ transaction }, uid) {
    orderBooks.remove(transaction, uid);
    await eraseWaitingOrders(transaction, uid);
  },
};

/** As the book has it, which may be damaged. */
async function totalOf(transaction: Transaction, uid: string): Promise<number> {
  const finished = await receipts.list(transaction, `${uid}-`, Number.POSITIVE_INFINITY);
  return finished.reduce((sum, { amount }) => sum + amount, 0);
}

async function place(context: PlayerContext, request: pbMsg.NcIapBuy): Promise<object[]> {
  const { transaction, player } = context;
  const isAtTill = request.payType === EnPayType.PAY_TYPE_STAND_IN;
  if (isAtTill) requireTill(context);
  else verifierOf(context, request.payType);
  const book = await orderBookOf(transaction, player.uid);
  const earlier = request.afterPay ? await askAgain(context, book, request) : null;
  if (earlier) return [earlier];
  if (isOnItsWay(book, request)) throw new Refusal(EnCode.CODE_IAP_ORDER_STATE_NOT_MATCH);
  const order = await newOrder(context, book, request);
  requireAsShown(context, order, request);
  if (!isAtTill) return [await placeAtChannel(context, book, order)];
  // It replaces an earlier one for the same good, so that what is sold once can't be paid twice.
  book.unpaid = [...book.unpaid.filter((one) => !isSameGood(one, order)), order];
  book.unpaid = book.unpaid.slice(-KEPT_UNPAID);
  orderBooks.put(transaction, player.uid, book);
  return [pbMsg.NsIapBuy.create(fieldsOf(order))];
}

async function payAtTill(context: PlayerContext, { orderId }: pbMsg.NcTillPay): Promise<object[]> {
  const { transaction, player } = context;
  const book = await orderBookOf(transaction, player.uid);
  const order = book.unpaid.find((one) => one.orderId === orderId);
  if (!order) throw new Refusal(EnCode.CODE_IAP_ORDER_NOT_FOUND);
  requireTill(context);
  book.unpaid = book.unpaid.filter((one) => one !== order);
  book.paid.push(order);
  orderBooks.put(transaction, player.uid, book);
  return [];
}

/** All of them, whichever is asked for: the game takes an order that is missing as finished. */
async function search(context: PlayerContext): Promise<object[]> {
  const book = await orderBookOf(context.transaction, context.player.uid);
  await takeOverPaid(context, book);
  const orders = book.paid.map((order) => pbMsg.PayOrder.create(fieldsOf(order)));
  return [pbMsg.NsIapSearchBillOrder.create({ orders })];
}

/** Moves what the player paid for as a guest, and did not receive, to the account. */
async function takeOverPaid(context: PlayerContext, book: OrderBook): Promise<void> {
  const { transaction, player, findPlayer } = context;
  for (const { uid, token } of (await leftGuests.getIntact(transaction, player.uid)) ?? []) {
    const left = await orderBooks.getIntact(transaction, uid);
    if (!left?.paid.length || (await findPlayer(uid))?.token !== token) continue;
    for (const order of left.paid) {
      book.paid.push(await atFullWorth(context, player.uid, book, order));
    }
    orderBooks.put(transaction, uid, { ...left, paid: [] });
    orderBooks.put(transaction, player.uid, book);
  }
}

/** Closes the order together with the save that holds its goods. A second time it only saves. */
async function finish(context: PlayerContext, request: pbMsg.NcIapFinishBuy): Promise<object[]> {
  const { transaction, player, now } = context;
  const { orderId, userData: data, dataVersion: version, preVersion, validData } = request;
  const book = await orderBookOf(transaction, player.uid);
  const order = book.paid.find((one) => one.orderId === orderId);
  const receipt = order ? null : await receipts.get(transaction, orderId);
  if (!order && receipt?.uid !== player.uid) {
    throw new Refusal(EnCode.CODE_IAP_ORDER_NOT_FOUND);
  }
  takeUpload(context, pbMsg.NcUserSaveData.create({ data, version, preVersion, validData }));
  const { pointType, payType, pid } = request;
  const linkOrder = (order ?? receipt)?.linkOrder;
  const finished = pbMsg.NsIapFinishBuy.create({ pointType, payType, pid, orderId, linkOrder });
  if (!order) return [finished, ...(await tellCards(context, receipt?.rewards ?? []))];

  book.paid = book.paid.filter((one) => one !== order);
  const wasDelivered = noteDelivery(book, order);
  if (!wasDelivered) book.total += order.amount;
  orderBooks.put(transaction, player.uid, book);
  if (wasDelivered) return [finished];
  receipts.put(transaction, orderId, { ...order, uid: player.uid, time: now });
  return [finished, ...(await startCards(context, order.rewards))];
}

/** Nobody pays another price than the button showed, or for other goods. The refusal names a new price. */
function requireAsShown(
  context: PlayerContext,
  order: Order,
  { price, goods }: pbMsg.NcIapBuy,
): void {
  const { rewards } = order;
  const isSame = goods.every((shown) =>
    rewards.some(
      ({ type, itemId, amount }) =>
        type === shown.type && itemId === shown.itemId && amount >= shown.amount,
    ),
  );
  if (!isSame || !canPayOut(context, rewards)) throw new Refusal(EnCode.CODE_IAP_INVALID_INFO);
  const amount = Math.round(order.amount);
  if (price && price !== amount) throw new Refusal(EnCode.CODE_IAP_INVALID_INFO, String(amount));
}

/** At the till the player's own word counts, so only where the server is told to believe it. */
function requireTill({ standIns }: PlayerContext): void {
  if (!standIns) throw new Refusal(EnCode.CODE_IAP_INVALID_PLAT);
}
