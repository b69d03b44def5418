import { ResourceType } from '../../../src/player/resource-type';
import { rewardTypeOfResource } from '../../../src/player/reward-kinds';
import { pbMsg } from '../../../src/protocol/messages';
import type { PlayerContext } from '../../messages/feature';
import { findCardOffer } from '../cards/market-goods';
import { findBuyableWeekendGift } from '../limit-gift';
import { findRow, rewardsOfProps } from '../props';
import { canBuyStoreCard, isStoreCard } from '../store-cards';
import { findBuyablePassTicket } from './pass-goods';
import { findLittleShopOffer, findPiggyBankOffer } from './saved-goods';

const { EnPayPointType, EnRewardType } = pbMsg;

export interface Goods {
  /** Price in fen (a hundredth of a yuan). */
  readonly fen: number;
  readonly rewards: readonly pbMsg.RewardItem[];
}

/**
 * Returns the price and the rewards of an order by the server's own tables, or null if the ordered
 * product is not for sale.
 */
type Product = (
  context: PlayerContext,
  request: pbMsg.NcIapBuy,
) => Goods | null | Promise<Goods | null>;

export const products: Readonly<Partial<Record<pbMsg.EnPayPointType, Product>>> = {
  [EnPayPointType.POINT_SHOP]({ tables }, { pid }) {
    const row = findRow(tables.shops, pid);
    if (!row) return null;
    const type = rewardTypeOfResource(Number(row.items));
    const amount = Number(row.itemsnum);
    return goodsForMoney(row, [
      type === undefined
        ? reward(EnRewardType.REWARD_TYPE_MERGE_ITEM, row.items, amount)
        : reward(type, '', amount),
    ]);
  },

  async [EnPayPointType.POINT_HOT_SELL](context, request) {
    const row = findRow(context.tables.hotsells, request.pid);
    const sold = row && (await hotSellRewards(context, request));
    return sold
      ? goodsForMoney(row, [...sold, ...rewardsOfProps(context.tables, row.props)])
      : null;
  },

  async [EnPayPointType.POINT_GIFT](context, { pid }) {
    const { tables } = context;
    const row = findRow(tables.gifts, pid);
    if (row) return goodsForMoney(row, rewardsOfProps(tables, row.props));
    const gift = await findBuyableWeekendGift(context, pid);
    return gift && { fen: gift.realAmount, rewards: gift.rewards };
  },

  [EnPayPointType.PIGGY_BANK]: findPiggyBankOffer,

  [EnPayPointType.MARKET_CARD]: findCardOffer,

  async [EnPayPointType.LITTLE_SHOPE](context, { pid }) {
    const row = await findLittleShopOffer(context);
    if (row?.id !== pid) return null;
    return goodsForMoney(row, rewardsOfProps(context.tables, String(row.orderGift)));
  },
};

const reward = (type: pbMsg.EnRewardType, itemId: string, amount = 1): pbMsg.RewardItem =>
  pbMsg.RewardItem.create({ type, itemId, amount });

/**
 * Returns null if the price is in diamonds or videos, because `fen` must never contain such a
 * price.
 */
function goodsForMoney(
  { moneyType, price }: { readonly moneyType: number; readonly price: number },
  rewards: readonly pbMsg.RewardItem[],
): Goods | null {
  return moneyType === ResourceType.Money ? { fen: price * 100, rewards } : null;
}

interface Fund {
  readonly type: pbMsg.EnRewardType;
  readonly saved: 'growthFund' | 'lifelongLevelFund';
  /**
   * Returns the reward of the fund's first milestone. The purchase already includes this reward,
   * because the game counts the first milestone as claimed.
   */
  firstGift(tables: pbMsg.ClientConfig): string | undefined;
}

const funds: ReadonlyMap<string, Fund> = new Map<string, Fund>([
  [
    '170012',
    {
      type: EnRewardType.REWARD_TYPE_GROWTH_FUND,
      saved: 'growthFund',
      firstGift: ({ growFunds }) => growFunds[0]?.growGift,
    },
  ],
  [
    '170016',
    {
      type: EnRewardType.REWARD_TYPE_LIFELONG__FUND,
      saved: 'lifelongLevelFund',
      firstGift: ({ lifelongFunds }) => lifelongFunds[0]?.lifelongGift,
    },
  ],
]);

export const findFund = (id: string): Fund | undefined => funds.get(id);

/**
 * Returns what a hot-sell row sells: a store card, a fund, or the paid track of a pass. Null if the
 * player already has it.
 */
async function hotSellRewards(
  context: PlayerContext,
  request: pbMsg.NcIapBuy,
): Promise<pbMsg.RewardItem[] | null> {
  const id = request.pid;
  if (isStoreCard(id)) {
    const card = reward(EnRewardType.REWARD_TYPE_HOTSALE_CARD, id);
    return (await canBuyStoreCard(context, context.player.uid, id)) ? [card] : null;
  }
  const fund = funds.get(id);
  if (!fund) return findBuyablePassTicket(context, request);
  const { tables, player } = context;
  if ((await player.readRecord()).shopData?.[fund.saved]?.isPaied) return null;
  return [reward(fund.type, id), ...rewardsOfProps(tables, fund.firstGift(tables) ?? '')];
}
