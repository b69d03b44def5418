import { CARD_MARKET_SECONDS } from '../../../content/tables/tunables';
import { marketOfferFor } from '../../../src/cards/market/market-offer';
import { pbMsg } from '../../../src/protocol/messages';
import type { PlayerContext } from '../../messages/feature';
import type { Goods } from '../payment/products';
import { findCardPlace, findOpenSeason } from './catalog';

/**
 * Returns the price of the cards in the request, and one copy of each card. Returns null if they
 * aren't for sale: only cards of the open season are sold, and only in its last days.
 */
export function findCardOffer(context: PlayerContext, request: pbMsg.NcIapBuy): Goods | null {
  const season = findOpenSeason(context);
  const cardIds = [...new Set(request.rewards.map(({ itemId }) => itemId))];
  const good = marketOfferFor(cardIds.length);
  if (!season || season.endTime - context.now > CARD_MARKET_SECONDS || good?.id !== request.pid) {
    return null;
  }
  const isOfSeason = (id: string) =>
    findCardPlace(context.tables, id)?.matchId === season.activityParam;
  if (!cardIds.every(isOfSeason)) return null;
  const type = pbMsg.EnRewardType.REWARD_TYPE_CARD;
  const rewards = cardIds.map((itemId) => pbMsg.RewardItem.create({ type, itemId, amount: 1 }));
  return { fen: good.price * 100, rewards };
}
