import { pbMsg } from '../../../src/protocol/messages';
import type { ChannelName } from '../../channels/verifier';
import type { Context, PlayerContext } from '../../messages/feature';
import { Refusal } from '../../messages/refusal';
import { Documents } from '../../store/documents';
import { channelAccounts, findAccountOwner } from '../channel-login';
import { replaceDuplicateGoods } from './full-worth';
import {
  isSameGood,
  loadOrderBook,
  type Order,
  type OrderBook,
  orderBooks,
  orderFields,
  type Wish,
} from './order-book';

/*
 * WeChat sells from a balance, which the player tops up at the host. An order that lacks money waits
 * as a wish, and the top-up that it called for pays it, whatever has become of the game by then.
 */

/** A top-up may come late: an order waits until the player has wished for so many more. */
const KEPT_WISHES = 20;

/** What an account has paid in and not spent, in fen, by "{channel}!{id}". */
const balances = new Documents<number>('channel-balance');

/** Returns the reply to the player: that the order stands, or what is missing. */
export async function buyFromBalance(
  context: PlayerContext,
  book: OrderBook,
  order: Order,
): Promise<object> {
  const wish = { order, missing: order.amount };
  book.wishes = [...(book.wishes ?? []), wish].slice(-KEPT_WISHES);
  return replyToWish(context, book, wish);
}

/** The player asks again, after a top-up. Null when nothing was asked for before. */
export async function retryWish(
  context: PlayerContext,
  book: OrderBook,
  request: pbMsg.NcIapBuy,
): Promise<object | null> {
  const wish = book.wishes?.findLast(({ order }) => isSameGood(order, request));
  return wish ? replyToWish(context, book, wish) : null;
}

/** Counts a top-up, and pays for the last wish that lacks just that much. */
export async function topUp(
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
  const account = await channelAccounts.getIfIntact(transaction, player.uid);
  // A restored store has forgotten it: the game logs in at WeChat again, and then repeats the order.
  if (account?.channel !== 'wechat') {
    throw new Refusal(pbMsg.EnCode.CODE_INVALID_WX_SESSION_KEY);
  }
  // The host may have told of the top-up before the game does.
  if (wish.missing > 0) await payIfCovered(context, player.uid, `wechat!${account.id}`, book, wish);
  const { order, missing: needBuy } = wish;
  if (needBuy === 0) return pbMsg.NsIapBuy.create(orderFields(order));
  const { pointType, payType, pid } = order;
  const { offerId } = verifiers.wechat ?? {};
  return pbMsg.NsIapNeedPay.create({ pointType, payType, pid, needBuy, offerId });
}

/** Takes the price, if the balance has it. */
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
    book.paid.push(await replaceDuplicateGoods(context, uid, book, wish.order));
  }
  orderBooks.put(transaction, uid, book);
}
