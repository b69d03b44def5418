import { DAYS_AWAY_FOR_GIFTS } from '../../../content/tables/tunables';
import { DAY } from '../../core/calendar-time';
import { TickManager } from '../../core/tick-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { GetType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { deleteUnknownFields, type pbMsg } from '../../protocol/messages';

const GIFT_DAYS = 7;
/**
 * The id of the row in the props table with the first day's gift. The rows of the other days follow
 * it.
 */
const FIRST_GIFT = 230921;
/**
 * The preference with the length of the break in days. It isn't part of the record, because only
 * reports need it.
 */
const DAYS_AWAY_KEY = 'returning_days_away';

export const returningData = (): pbMsg.UserReturningData =>
  PlayerManager.instance.userData.returningData;

export const giftsOfAllDays = (): pbMsg.RewardItem[][] =>
  Array.from({ length: GIFT_DAYS }, (_, day) => rewardsOfProps(String(FIRST_GIFT + day)));

export const daysAway = (): number => PlayerPrefs.getInt(DAYS_AWAY_KEY, 0);

function isTakenToday(): boolean {
  const { signinDays, signinTime } = returningData();
  return signinDays > 0 && TickManager.isTimeToday(signinTime);
}

export function isGiftDue(): boolean {
  const { initiate, signinDays } = returningData();
  return initiate && signinDays < GIFT_DAYS && !isTakenToday();
}

/**
 * Called when a new day begins. A round ends on the day after its last gift; missed days don't end
 * it.
 */
export function endCompletedRound(): void {
  const data = returningData();
  if (data.signinDays >= GIFT_DAYS) data.initiate = false;
}

/** Called when a new day begins. Starts a round of gifts if the player was away for long enough. */
export function tryBeginNewRound(lastLoginTime: number): void {
  const data = returningData();
  const days = Math.floor((TickManager.timestamp - lastLoginTime) / DAY);
  // Without an earlier login, the player is new.
  if (lastLoginTime <= 0 || days < DAYS_AWAY_FOR_GIFTS) return;
  deleteUnknownFields(data);
  Object.assign(data, { initiate: true, signinDays: 0, signinTime: 0 });
  PlayerPrefs.setInt(DAYS_AWAY_KEY, days);
}

export function claimTodaysGift(): pbMsg.RewardItem[] | null {
  if (!isGiftDue()) return null;
  const data = returningData();
  const rewards = giftsOfAllDays()[data.signinDays] ?? [];
  data.signinDays++;
  data.signinTime = TickManager.timestamp;
  FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.Returning);
  return rewards;
}
