import { offerBundleId, weekendGoods, yuanWorth } from '../../content/tables/offer-goods';
import { ChineseTimeZone, DAY } from '../../src/core/calendar-time';
import { pbMsg } from '../../src/protocol/messages';
import { GiftBoxTriggerType } from '../../src/store/gift-packs/pack-define';
import { type Context, type Feature, type PlayerContext, playerRoute } from '../messages/feature';
import { gameKnowsRewards } from './older-games';
import { rewardsOfProps } from './props';
import { HOUR, WEEK } from './ranks/periods';

/** A Friday at midnight in Chinese time, from which the weeks are counted. */
const FIRST_FRIDAY = DAY - ChineseTimeZone * HOUR;

const looks = Object.entries(weekendGoods);

/**
 * Returns the gift that is on sale this weekend, from Friday to Sunday, or else the gift of the
 * next weekend. Each weekend's gift has its own id.
 */
export function currentOrNextWeekendGift(tables: pbMsg.ClientConfig, now: number): pbMsg.LimitGift {
  const week = Math.floor((now - FIRST_FRIDAY + 4 * DAY) / WEEK);
  const startTime = FIRST_FRIDAY + week * WEEK;
  const [animationConf, goods] = looks[week % looks.length] as (typeof looks)[number];
  return pbMsg.LimitGift.create({
    pointType: pbMsg.EnPayPointType.POINT_GIFT,
    pid: String(1_400_000 + week),
    startTime,
    endTime: startTime + 3 * DAY,
    showAmount: 100 * yuanWorth(goods),
    realAmount: 1880,
    rewards: rewardsOfProps(tables, offerBundleId(goods)),
    popType: GiftBoxTriggerType.OnlineTime,
    popValue: '600',
    showLevel: 11,
    buyCount: 2,
    animationConf,
  });
}

/**
 * Returns null for any id except that of this weekend's gift, outside the sale, and if the saved
 * record shows that the player has bought the gift as often as allowed.
 */
export async function findBuyableWeekendGift(context: PlayerContext, pid: string) {
  const { tables, now, player } = context;
  const gift = currentOrNextWeekendGift(tables, now);
  if (gift.pid !== pid || now < gift.startTime) return null;
  const { shopData } = await player.readRecord();
  const bought = shopData?.goodsBuyData.find(({ id }) => id === `g_${pid}`)?.buyNumber ?? 0;
  return bought < gift.buyCount ? gift : null;
}

function list(context: Context): object[] {
  const gift = currentOrNextWeekendGift(context.tables, context.now);
  const isKnown = gameKnowsRewards(context, gift.rewards);
  return [pbMsg.NsLimitGiftData.create({ giftList: isKnown ? [gift] : [] })];
}

/** Offers a gift pack for money on weekends. The game requests the next one when a sale is over. */
export const limitGift: Feature = {
  routes: [playerRoute(pbMsg.EnMid.MID_NC_LIMIT_GIFT_DATA, list)],
  addToLoginReply: list,
};
