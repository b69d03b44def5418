import { pbMsg } from '../../../src/protocol/messages';
import {
  type Context,
  type Feature,
  type PlayerContext,
  playerRoute,
} from '../../messages/feature';
import type { Player, SavedAreas } from '../../messages/player';
import { Refusal } from '../../messages/refusal';
import type { Transaction } from '../../store/transaction';
import { leftGuests } from '../channel-login';
import { gameKnowsRewards } from '../older-games';
import { storeUpload } from '../save';
import { heldCardsMessageForRewards, isStoreCard, startOrExtendStoreCards } from '../store-cards';
import { buyOrRequestTopUp, retryOrderAfterTopUp } from './balance';
import {
  eraseWaitingOrders,
  listClearableAndLogLost,
  placeChannelOrder,
  requireVerifier,
} from './channel-payments';
import { recordDelivery, reopenLostOrders, wasDelivered } from './deliveries';
import { convertDuplicatesToDiamonds } from './duplicate-goods';
import { createUnsavedOrder } from './new-order';
import {
  areForSameGoods,
  isPaidAndUndelivered,
  loadOrderBook,
  type Order,
  type OrderBook,
  orderBooks,
  orderMessageFields,
  receipts,
} from './order-book';

const { EnCode, EnPayType } = pbMsg;

/** Number of a player's unpaid orders that are kept. Older ones are dropped. */
const KEPT_UNPAID = 20;
/**
 * The values of `userType` in the table `payTags`, which sorts players by whether they have ever
 * paid.
 */
const userTypes = { neverPaid: 1, paid: 2 } as const;

/**
 * Purchases for money. An order is placed, paid at its channel, found by the game, and finished. If
 * a player's order book is damaged, these steps fail, because the book may contain orders that are
 * paid but not delivered. Logins and saves still work.
 */
export const payment: Feature = {
  routes: [
    playerRoute(pbMsg.NcIapBuy, placeOrder),
    playerRoute(pbMsg.NcTillPay, payStandInOrder),
    playerRoute(pbMsg.NcIapSearchBillOrder, searchPaidOrders),
    playerRoute(pbMsg.NcIapFinishBuy, finishOrder),
    playerRoute(pbMsg.NcIapClearable, listClearableAndLogLost),
  ],

  addToLoginReply: payTagMessage,
  reconcileWithSave: reopenOrdersLostInSave,
  onErase: eraseAllButReceipts,
};

async function payTagMessage({ transaction, tables }: Context, { uid }: Player): Promise<object[]> {
  const book = await orderBooks.getIfIntact(transaction, uid);
  const total = book?.total ?? (await sumReceipts(transaction, uid));
  const userType = total > 0 || book?.paid.length ? userTypes.paid : userTypes.neverPaid;
  const tag = tables.payTags.find((row) => row.userType === userType)?.id;
  return [pbMsg.NsPayTagData.create({ tag, rechargeAmount: total })];
}

/**
 * Opens paid orders again if the saved record lacks their goods. Checks only saves with both
 * `xyzData` and `resourceData`: the first save of a session or device contains both, and no other
 * save can come from another copy of the record.
 */
async function reopenOrdersLostInSave(
  { transaction, player }: PlayerContext,
  { xyzData, resourceData }: SavedAreas,
): Promise<void> {
  if (!xyzData || !resourceData) return;
  const book = await orderBooks.getIfIntact(transaction, player.uid);
  const granted = resourceData.orderData?.storeOrder ?? [];
  if (book && reopenLostOrders(book, granted)) orderBooks.put(transaction, player.uid, book);
}

/** Receipts stay, because the bookkeeping must be complete. */
async function eraseAllButReceipts({ transaction }: Context, uid: string): Promise<void> {
  orderBooks.remove(transaction, uid);
  await eraseWaitingOrders(transaction, uid);
}

/**
 * Returns how much the player has paid, in fen. The order book normally contains this sum, but it
 * may be missing or damaged.
 */
async function sumReceipts(transaction: Transaction, uid: string): Promise<number> {
  const finished = await receipts.list(transaction, `${uid}-`, Number.POSITIVE_INFINITY);
  return finished.reduce((sum, { amount }) => sum + amount, 0);
}

async function placeOrder(context: PlayerContext, request: pbMsg.NcIapBuy): Promise<object[]> {
  const { transaction, player } = context;
  const isAtTill = request.payType === EnPayType.PAY_TYPE_STAND_IN;
  if (isAtTill) requireStandIns(context);
  else requireVerifier(context, request.payType);
  const book = await loadOrderBook(transaction, player.uid);
  const earlier = request.afterPay ? await retryOrderAfterTopUp(context, book, request) : null;
  if (earlier) return [earlier];
  if (isPaidAndUndelivered(book, request)) throw new Refusal(EnCode.CODE_IAP_ORDER_STATE_NOT_MATCH);
  const order = await createUnsavedOrder(context, book, request);
  requireShownPriceAndGoods(context, order, request);
  // These orders are paid from the player's balance at WeChat.
  if (order.payType === EnPayType.PAY_TYPE_WX_MIDAS)
    return [await buyOrRequestTopUp(context, book, order)];
  if (!isAtTill) return [await placeChannelOrder(context, book, order)];
  // Replaces an earlier unpaid order for the same goods, so that something that is sold only once
  // can't be paid twice.
  book.unpaid = [...book.unpaid.filter((one) => !areForSameGoods(one, order)), order];
  book.unpaid = book.unpaid.slice(-KEPT_UNPAID);
  orderBooks.put(transaction, player.uid, book);
  return [pbMsg.NsIapBuy.create(orderMessageFields(order))];
}

async function payStandInOrder(
  context: PlayerContext,
  { orderId }: pbMsg.NcTillPay,
): Promise<object[]> {
  const { transaction, player } = context;
  const book = await loadOrderBook(transaction, player.uid);
  const order = book.unpaid.find((one) => one.orderId === orderId);
  if (!order) throw new Refusal(EnCode.CODE_IAP_ORDER_NOT_FOUND);
  requireStandIns(context);
  book.unpaid = book.unpaid.filter((one) => one !== order);
  book.paid.push(order);
  orderBooks.put(transaction, player.uid, book);
  return [];
}

/**
 * Returns all paid orders, no matter which one the game asks for, because the game treats an order
 * that is missing from the reply as finished.
 */
async function searchPaidOrders(context: PlayerContext): Promise<object[]> {
  const book = await loadOrderBook(context.transaction, context.player.uid);
  await takeOverGuestOrders(context, book);
  const orders = book.paid.map((order) => pbMsg.PayOrder.create(orderMessageFields(order)));
  return [pbMsg.NsIapSearchBillOrder.create({ orders })];
}

/**
 * Moves orders from guests to the player if the same person has paid for them as a guest, but not
 * received the goods.
 */
async function takeOverGuestOrders(context: PlayerContext, book: OrderBook): Promise<void> {
  const { transaction, player, findPlayer } = context;
  for (const { uid, token } of (await leftGuests.getIfIntact(transaction, player.uid)) ?? []) {
    const left = await orderBooks.getIfIntact(transaction, uid);
    if (!left?.paid.length || (await findPlayer(uid))?.token !== token) continue;
    for (const order of left.paid) {
      book.paid.push(await convertDuplicatesToDiamonds(context, player.uid, book, order));
    }
    orderBooks.put(transaction, uid, { ...left, paid: [] });
    orderBooks.put(transaction, player.uid, book);
  }
}

/**
 * Finishes an order and stores the save that contains its goods, both in the same transaction. If
 * the order is already finished, only stores the save.
 */
async function finishOrder(
  context: PlayerContext,
  request: pbMsg.NcIapFinishBuy,
): Promise<object[]> {
  const { transaction, player, now } = context;
  const { orderId, userData: data, dataVersion: version, preVersion, validData } = request;
  const book = await loadOrderBook(transaction, player.uid);
  const order = book.paid.find((one) => one.orderId === orderId);
  const receipt = order ? null : await receipts.get(transaction, orderId);
  if (!order && receipt?.uid !== player.uid) {
    throw new Refusal(EnCode.CODE_IAP_ORDER_NOT_FOUND);
  }
  storeUpload(context, pbMsg.NcUserSaveData.create({ data, version, preVersion, validData }));
  const { pointType, payType, pid } = request;
  const linkOrder = (order ?? receipt)?.linkOrder;
  const finished = pbMsg.NsIapFinishBuy.create({ pointType, payType, pid, orderId, linkOrder });
  if (!order)
    return [finished, ...(await heldCardsMessageForRewards(context, receipt?.rewards ?? []))];

  book.paid = book.paid.filter((one) => one !== order);
  const isRepeated = wasDelivered(book, order);
  // Deliveries of store cards needn't be recorded: the server keeps these cards itself, so they
  // can't get lost with the player's record.
  if (!order.rewards.some(({ itemId }) => isStoreCard(itemId))) recordDelivery(book, order);
  if (!isRepeated) book.total += order.amount;
  orderBooks.put(transaction, player.uid, book);
  if (isRepeated) return [finished];
  receipts.put(transaction, orderId, { ...order, uid: player.uid, time: now });
  return [finished, ...(await startOrExtendStoreCards(context, order.rewards))];
}

/**
 * Refuses an order if the player would pay another price than the button showed, or get other
 * goods. If the price has changed, the refusal contains the new one.
 */
function requireShownPriceAndGoods(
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
  if (!isSame || !gameKnowsRewards(context, rewards))
    throw new Refusal(EnCode.CODE_IAP_INVALID_INFO);
  const amount = Math.round(order.amount);
  if (price && price !== amount) throw new Refusal(EnCode.CODE_IAP_INVALID_INFO, String(amount));
}

/**
 * Refuses payments to a stand-in unless the server is set to accept them, because nobody checks
 * whether the player has paid.
 */
function requireStandIns({ standIns }: PlayerContext): void {
  if (!standIns) throw new Refusal(EnCode.CODE_IAP_INVALID_PLAT);
}
