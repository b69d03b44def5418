import { SIGN_IN_LEVEL } from '../../../content/tables/tunables';
import { ActivityController, type SavedRunId } from '../../activities/activity-controller';
import { CalendarTime, DAY_MS } from '../../core/calendar-time';
import type { SecondsLeft } from '../../core/durations';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { RewardAdSpot } from '../../platform/ads/ad-define';
import { earnByVideo } from '../../platform/ads/watch-video';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { playerHooks, playerPorts } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';

/** The ids of the rows in the props table with each day's rewards. */
const DAYS = ['230682', '230683', '230684', '230685', '230686', '230687', '230688'];
const OPENED_KEY = 'signed_today';

export type DayState = 'signed' | 'missed' | 'due' | 'ahead';

/**
 * Gives a reward on each of the activity's first seven days. The player can still get the reward of
 * a missed day by watching a video.
 */
@registered('SignInController')
export class SignInController extends ActivityController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_SIGN_IN;

  static get instance(): SignInController {
    return Entry.require(SignInController);
  }

  protected override onInit(): void {
    this.scope.add(playerHooks.dayBeganOnDevice, () => {
      this.todayIsOpened = false;
    });
  }

  get activityId(): SavedRunId {
    return signData().activityId;
  }

  /** Whether the player has seen the sign-in window today. */
  get todayIsOpened(): boolean {
    return PlayerPrefs.getBool(OPENED_KEY, false);
  }
  set todayIsOpened(isOpened: boolean) {
    PlayerPrefs.setBool(OPENED_KEY, isOpened);
  }

  canShow(): boolean {
    const { level } = PlayerManager.instance.userData;
    return level >= SIGN_IN_LEVEL && (this.activity?.isOpenCanPlay() ?? false);
  }

  /**
   * The index of today, from 0. It goes beyond the last day, because missed days can still be
   * claimed then.
   */
  getTodayIndex(): number {
    const { activity } = this;
    if (!activity) return 0;
    return (midnight(TickManager.timestamp).time - midnight(activity.startOpenTime).time) / DAY_MS;
  }

  get dayStates(): DayState[] {
    const today = this.getTodayIndex();
    return DAYS.map((_, day) => {
      if (signData().signStates[day] ?? true) return 'signed';
      if (day === today) return 'due';
      return day < today ? 'missed' : 'ahead';
    });
  }

  hasRewardsLeft(): boolean {
    return this.canShow() && this.dayStates.some((state) => state !== 'signed');
  }

  canSignToday(): boolean {
    return this.canShow() && this.dayStates.includes('due');
  }

  /**
   * Whether the player can claim today's reward or that of a missed day. For a missed day, they
   * have to watch a video.
   */
  isHaveCanReceiveGift(): boolean {
    return this.canSignToday() || (this.canShow() && this.dayStates.includes('missed'));
  }

  getRewardByIndex(day: number): pbMsg.RewardItem[] {
    return rewardsOfProps(DAYS[day] ?? '');
  }

  /** Seconds until the next day begins. */
  getNextSignTime(): SecondsLeft {
    const now = TickManager.timestamp;
    return midnight(now).plusDays(1).timestamp - now;
  }

  /** Claims and returns today's rewards, or returns an empty list if they can't be claimed. */
  signToday(): pbMsg.RewardItem[] {
    return this.canSignToday() ? this.signByDay(this.getTodayIndex(), 'check_today_btn') : [];
  }

  /** Plays a video, then claims and returns the rewards of a missed day. */
  async claimMissedDayByVideo(day: number): Promise<pbMsg.RewardItem[]> {
    if (!this.canShow() || this.dayStates[day] !== 'missed') return [];
    const { activityId } = this;
    const isStillUseful = () =>
      signData().signStates[day] === false && this.activityId === activityId;
    const grant = () => this.signByDay(day, 'check_yesterday_btn');
    return (await earnByVideo(RewardAdSpot.SignIn, grant, { isStillUseful })) ?? [];
  }

  /** Begins the record of the current run, in which no day is signed yet. */
  protected deleteData(): void {
    signData().activityId = String(this.activity?.id ?? '');
    signData().signStates = DAYS.map(() => false);
  }

  /** Grants the rewards of a day, and returns them so that the caller can show them. */
  private signByDay(day: number, event: string): pbMsg.RewardItem[] {
    const rewards = this.getRewardByIndex(day);
    signData().signStates[day] = true;
    FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.SignIn);
    playerPorts.report(event, { gift_id: day + 1 });
    EventManager.dispatch(EventName.ACTIVITY_ONLINE_STATUS_CHANGE);
    return rewards;
  }
}

const signData = () => PlayerManager.instance.userData.signInData;
const midnight = (seconds: number): CalendarTime =>
  new CalendarTime(seconds * 1000).withTimeOfDay(0, 0, 0);
