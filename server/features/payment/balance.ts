import { pbMsg } from '../../../src/protocol/messages';
import type { ChannelName } from '../../channels/verifier';
import type { Context, PlayerContext } from '../../messages/feature';
import { Refusal } from '../../messages/refusal';
import { Documents } from '../../store/documents';
import { findAccountOwner, lastAccountByPlayer } from '../channel-login';
import { convertDuplicatesToDiamonds } from './duplicate-goods';
import {
  areForSameGoods,
  loadOrderBook,
  type Order,
  type OrderBook,
  orderBooks,
  orderMessageFields,
  type Wish,
} from './order-book';

/*
 * At WeChat, players pay from a balance, which they top up in the host. An order that the balance
 * doesn't cover waits as a wish. When the missing amount is topped up, it pays the order, even if
 * the game has been closed by then.
 */

/**
 * Maximum number of a player's orders that wait for a top-up. Several can be waiting, because a
 * top-up may arrive late.
 */
const KEPT_WISHES = 20;

/** The money in fen that each account has paid in and not spent yet, by "{channel}!{id}". */
const balances = new Documents<number>('channel-balance');

/** Returns the reply to the player: the paid order, or the amount that the balance lacks. */
export async function buyOrRequestTopUp(
  context: PlayerContext,
  book: OrderBook,
  order: Order,
): Promise<object> {
  const wish = { order, missing: order.amount };
  book.wishes = [...(book.wishes ?? []), wish].slice(-KEPT_WISHES);
  return replyToWish(context, book, wish);
}

/**
 * Called when the game repeats an order after a top-up. Returns null if no such order is waiting.
 */
export async function retryOrderAfterTopUp(
  context: PlayerContext,
  book: OrderBook,
  request: pbMsg.NcIapBuy,
): Promise<object | null> {
  const wish = book.wishes?.findLast(({ order }) => areForSameGoods(order, request));
  return wish ? replyToWish(context, book, wish) : null;
}

/**
 * Adds a top-up to the account's balance. If waiting orders lack exactly this amount, pays the
 * latest of them.
 */
export async function topUpAndPayOrder(
  context: Context,
  channel: ChannelName,
  { account, fen }: { readonly account: string; readonly fen: number },
): Promise<void> {
  const { transaction } = context;
  const key = `${channel}!${account}`;
  balances.put(transaction, key, ((await balances.get(transaction, key)) ?? 0) + fen);
  const uid = await findAccountOwner(transaction, channel, account);
  if (!uid) return;
  const book = await loadOrderBook(transaction, uid);
  const wish = book.wishes?.findLast(({ missing }) => missing === fen);
  if (wish) await payIfCovered(context, uid, key, book, wish);
}

async function replyToWish(context: PlayerContext, book: OrderBook, wish: Wish): Promise<object> {
  const { transaction, player, verifiers } = context;
  const account = await lastAccountByPlayer.getIfIntact(transaction, player.uid);
  // The server may have forgotten the account if its store was restored from a backup. This refusal
  // makes the game log in at WeChat again and repeat the order.
  if (account?.channel !== 'wechat') {
    throw new Refusal(pbMsg.EnCode.CODE_INVALID_WX_SESSION_KEY);
  }
  // If nothing is missing, the order is already paid: the channel has reported the top-up before
  // the game asked again.
  if (wish.missing > 0) await payIfCovered(context, player.uid, `wechat!${account.id}`, book, wish);
  const { order, missing: needBuy } = wish;
  if (needBuy === 0) return pbMsg.NsIapBuy.create(orderMessageFields(order));
  const { pointType, payType, pid } = order;
  const { offerId } = verifiers.wechat ?? {};
  return pbMsg.NsIapNeedPay.create({ pointType, payType, pid, needBuy, offerId });
}

/** Pays the order if the balance covers its price. Otherwise notes the missing amount. */
async function payIfCovered(
  context: Context,
  uid: string,
  key: string,
  book: OrderBook,
  wish: Wish,
): Promise<void> {
  const { transaction } = context;
  const balance = (await balances.get(transaction, key)) ?? 0;
  wish.missing = Math.max(0, wish.order.amount - balance);
  if (wish.missing === 0) {
    balances.put(transaction, key, balance - wish.order.amount);
    book.paid.push(await convertDuplicatesToDiamonds(context, uid, book, wish.order));
  }
  orderBooks.put(transaction, uid, book);
}
