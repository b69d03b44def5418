import { DAYS_AWAY_FOR_GIFTS } from '../../../content/tables/tunables';
import { DAY } from '../../core/calendar-time';
import { TickManager } from '../../core/tick-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { GetType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { forgetUnknown, type pbMsg } from '../../protocol/messages';

const GIFT_DAYS = 7;
/** The props row of the first day; the others follow it. */
const FIRST_GIFT = 230921;
/** Only the analytics ask for it, so it is no part of the record. */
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

/** At each new day. A round waits through missed days, and ends the day after its last gift. */
export function tryBeginNewRound(lastLoginTime: number): void {
  const data = returningData();
  const days = Math.floor((TickManager.timestamp - lastLoginTime) / DAY);
  // A new player was never here.
  if (lastLoginTime > 0 && days >= DAYS_AWAY_FOR_GIFTS) {
    forgetUnknown(data);
    Object.assign(data, { initiate: true, signinDays: 0, signinTime: 0 });
    PlayerPrefs.setInt(DAYS_AWAY_KEY, days);
  } else if (data.signinDays >= GIFT_DAYS) {
    data.initiate = false;
  }
}

/** Returns what it gave; null when no gift is due. */
export function takeTodaysGift(): pbMsg.RewardItem[] | null {
  if (!isGiftDue()) return null;
  const data = returningData();
  const rewards = giftsOfAllDays()[data.signinDays] ?? [];
  data.signinDays++;
  data.signinTime = TickManager.timestamp;
  FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.Returning);
  return rewards;
}
