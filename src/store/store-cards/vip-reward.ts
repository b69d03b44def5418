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

/** The calendar shows at most this many days up to today, and as many after it. */
const CALENDAR_DAYS = 30;
const SPOT = RewardAdSpot.VipRemedyDailyReward;

export interface VipDay {
  readonly time: number;
  readonly claimed: boolean;
  /** Whether the card is valid on that day. */
  readonly valid: boolean;
}

const cards = () => StoreHotSaleController.instance;

/**
 * The rewards that the VIP card gives each day. They are the same for all durations of the card,
 * and come from the monthly card's row.
 */
export const vipDailyRewards = (): pbMsg.RewardItem[] =>
  rewardsOfProps(HotsellModel.getModelById(CardId.month)?.dailyprops ?? '');

export const isVipDailyRewardClaimedIn = (time: number): boolean =>
  cards()
    .vipCardInfo()
    ?.claimDates.some((date) => TickManager.isSameDay(date, time)) ?? false;

export const isVipRewardWaiting = (): boolean =>
  cards().isVipValid() && !isVipDailyRewardClaimedIn(TickManager.timestamp);

/**
 * Returns the days that the VIP calendar shows. For a player with a card, these are the days around
 * today on which the card is valid. For others, they are the days that a monthly card would cover
 * from today on.
 */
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
 * Claims the reward of a day, and returns whether that day is now claimed. The server adds the
 * reward to the player's record, so this function grants nothing, and a lost reply loses no reward.
 * Without a connection, the player sees the reward as soon as it arrives.
 */
export async function requestGetStoreCardReward(
  claimDate = TickManager.timestamp,
): Promise<boolean> {
  const cardType = pbMsg.EnStoreCardType.STORE_CARD_VIP;
  // Always noon, so that a second attempt for the same day sends the same request.
  const noon = new CalendarTime(1000 * claimDate).withTimeOfDay(12, 0, 0).timestamp;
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

/**
 * Whether the player has watched the video for this missed day. If claiming the reward then failed,
 * the next attempt needs no video.
 */
export const isVideoWatchedFor = (missedDay: number): boolean =>
  TickManager.isSameDay(missedDay, PlayerPrefs.getInt(CardPrefKey.DayEarned, 0));

/**
 * Whether the reward of a missed day can be claimed now. It costs a video, so this is false if
 * today's videos are used up, unless the player has already watched the video for this day.
 */
export const canClaimMissedVipDay = (missedDay: number): boolean =>
  isVideoWatchedFor(missedDay) || GameAdManager.instance.getHasVideoByAdSpot(SPOT);

/** Claims the reward of a missed day, for a video. Returns whether the reward was claimed. */
export async function claimVipDayByVideo(missedDay: number): Promise<boolean> {
  if (isVideoWatchedFor(missedDay)) return requestGetStoreCardReward(missedDay);
  // Called by the video itself, so that a video which ends late counts, too.
  const grant = () => {
    PlayerPrefs.setInt(CardPrefKey.DayEarned, missedDay);
    return requestGetStoreCardReward(missedDay);
  };
  const isStillUseful = () =>
    !isVideoWatchedFor(missedDay) && !isVipDailyRewardClaimedIn(missedDay);
  return (await earnByVideo(SPOT, grant, { isStillUseful })) ?? false;
}
