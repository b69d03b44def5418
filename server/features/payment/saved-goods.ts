import { pbMsg } from '../../../src/protocol/messages';
import { bankIdOf, nextOrTopTier } from '../../../src/store/bank/bank-tier';
import type { PlayerContext } from '../../messages/feature';
import { findRow } from '../props';

/*
 * Goods that depend on the player's progress. The game uploads its record before it orders them. If
 * the upload failed, the order is refused and nothing is paid.
 */

/**
 * Returns the price and the diamonds of the player's piggy bank. The request contains the number of
 * diamonds that the screen showed. If the stored record has fewer, the result is null, so that
 * nobody pays for diamonds that they don't get.
 */
export async function findPiggyBankOffer(context: PlayerContext, request: pbMsg.NcIapBuy) {
  const { tables, player } = context;
  const saved = (await player.readRecord()).activityData?.bankData;
  const tier = saved && nextOrTopTier(tables.banks, saved.lastPayLevel);
  if (!tier || tier.id !== request.pid) return null;
  const amount = Math.min(saved.value, tier.limitScore);
  if (amount < Math.max(tier.buyScore, request.rewards[0]?.amount ?? 0)) return null;
  const type = pbMsg.EnRewardType.REWARD_TYPE_DIAMOND;
  const diamonds = pbMsg.RewardItem.create({ type, itemId: bankIdOf(saved), amount });
  return { fen: tier.price * 100, rewards: [diamonds] };
}

/**
 * Returns the row that the little shop now sells to this player, or undefined if the shop is
 * closed.
 */
export async function findLittleShopOffer({ tables, calendar, now, player }: PlayerContext) {
  const run = calendar.shownRun(pbMsg.EnActivityType.ACTIVITY_TYPE_LITTLESHOP, now);
  if (!run) return undefined;
  const saved = (await player.readRecord()).activityData?.littleShopData;
  const chain = saved?.activityId === String(run.activityId) ? saved.littleShopRewards : [];
  const rows = tables.unlimitedGifts;
  return chain.map((id) => findRow(rows, id)).find(Boolean) ?? rows[0];
}
