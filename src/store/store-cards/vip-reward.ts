import { HotsellModel } from '../../config/models';
import { CalendarTime, DAY } from '../../core/calendar-time';
import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import { RewardAdSpot } from '../../platform/ads/ad-define';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { earnByVideo } from '../../platform/ads/watch-video';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerPrefs } from '../../player/player-prefs';
import { GetType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { CardId, CardPrefKey } from './card-defines';
import { StoreHotSaleController } from './store-hot-sale-controller';

/** Days that the calendar shows at most, up to today and after it. */
const CALENDAR_DAYS = 30;
const SPOT = RewardAdSpot.VipRemedyDailyReward;

export interface VipDay {
  readonly time: number;
  readonly claimed: boolean;
  /** The card holds on that day. */
  readonly valid: boolean;
}

const cards = () => StoreHotSaleController.instance;

/** The month's reward serves every length of the card. */
export const vipDailyRewards = (): pbMsg.RewardItem[] =>
  rewardsOfProps(HotsellModel.getModelById(CardId.month)?.dailyprops ?? '');

export const isVipDailyRewardClaimedIn = (time: number): boolean =>
  cards()
    .vipCardInfo()
    ?.claimDates.some((date) => TickManager.isSameDay(date, time)) ?? false;

export const isVipRewardWaiting = (): boolean =>
  cards().isVipValid() && !isVipDailyRewardClaimedIn(TickManager.timestamp);

/** The card's days round today; without a card, the month that one would bring. */
export function vipDailyInfos(): VipDay[] {
  const from = (first: number, length: number) =>
    Array.from({ length }, (_, index) => TickManager.timestamp + (first + index) * DAY);
  const card = cards().vipCardInfo();
  if (!card || !cards().isVipValid()) {
    return from(0, CALENDAR_DAYS).map((time) => ({ time, claimed: false, valid: false }));
  }
  const start = card.startTime || TickManager.timestamp;
  return from(1 - CALENDAR_DAYS, 2 * CALENDAR_DAYS)
    .filter((time) => time >= start || TickManager.isSameDay(time, start))
    .filter((time) => time <= card.endTime || TickManager.isSameDay(time, card.endTime))
    .map((time) => ({ time, claimed: isVipDailyRewardClaimedIn(time), valid: true }));
}

/**
 * Claims the reward of a day, and returns whether that day is claimed now. The server puts it into
 * the record, from where it also arrives when the reply was lost: nothing is granted here. Without a
 * connection it is shown when it comes.
 */
export async function requestGetStoreCardReward(
  claimDate = TickManager.timestamp,
): Promise<boolean> {
  const cardType = pbMsg.EnStoreCardType.STORE_CARD_VIP;
  // Another try for the same day asks for the same.
  const noon = new CalendarTime(1000 * claimDate).at(12, 0, 0).timestamp;
  const reply = await FunctionsUtils.requestServerReward<pbMsg.NsGetStoreCardReward>(
    pbMsg.NcGetStoreCardReward.create({ cardType, claimDate: noon }),
    pbMsg.EnMid.MID_NC_GET_STORE_CARD_REWARD,
    GetType.Vip,
    (code) => {
      if (code !== pbMsg.EnCode.CODE_GOT_REWARD) return;
      cards().vipCardInfo()?.claimDates.push(claimDate);
      tip('reward_paid_before');
    },
    showReward,
  );
  if (reply) showReward(reply);
  return isVipDailyRewardClaimedIn(claimDate);
}

function showReward({ cardData }: pbMsg.NsGetStoreCardReward): void {
  if (!cardData) return;
  cards().updateStoreCardDatas({ list: [cardData] });
  FunctionsUtils.showFullScreenRewardViewWithPbData(vipDailyRewards());
}

/** Makes up for missed days, each for a video. */
export const missedVipDays = {
  /** The day's video was watched, but its claim failed: the next try needs no video. */
  isVideoWatched(time: number): boolean {
    return TickManager.isSameDay(time, PlayerPrefs.getInt(CardPrefKey.DayEarned, 0));
  },

  /** False once the day's videos for it are used up. */
  canClaim(time: number): boolean {
    return missedVipDays.isVideoWatched(time) || GameAdManager.instance.getHasVideoByAdSpot(SPOT);
  },

  async claim(time: number): Promise<boolean> {
    if (missedVipDays.isVideoWatched(time)) return requestGetStoreCardReward(time);
    // Begun by the video itself, so that one that ends late counts too.
    const grant = () => {
      PlayerPrefs.setInt(CardPrefKey.DayEarned, time);
      return requestGetStoreCardReward(time);
    };
    const isOfUse = () => !missedVipDays.isVideoWatched(time) && !isVipDailyRewardClaimedIn(time);
    return (await earnByVideo(SPOT, grant, { isOfUse })) ?? false;
  },
};
