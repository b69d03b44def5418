import type { TunableName } from '../config/tunable-ids';
import { tunables } from '../config/tunables';
import { BaseManager } from '../core/base-manager';
import { DAY } from '../core/calendar-time';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { GamePreferenceKey } from '../core/game-const';
import { DayChangeEvent, TickManager, TickTokSecond } from '../core/tick-manager';
import { registered } from '../engine';
import { PlayerManager } from './player-manager';
import { PlayerPrefs } from './player-prefs';
import { playerHooks, playerPorts } from './ports';
import { ResourceType } from './resource-type';
import type { UserDataModel } from './user-data-model';

/**
 * Key of the preference that stores when this device last began a new day, as a timestamp in
 * seconds.
 */
const LAST_DAY = 'last_day';

const flagsClearedDaily: readonly string[] = [
  GamePreferenceKey.RequestSubscribeKey,
  GamePreferenceKey.RequestGameUpdateNoticeKey,
  'lifelongFund',
  'WEEKLY_PASS_RED',
];

/**
 * How often per day each offer may open by itself. The preference stores how many of these openings
 * are left today, and the tunable contains the daily number.
 */
const offersADay: readonly (readonly [key: string, count: TunableName])[] = [
  [GamePreferenceKey.ActivityPackageShowCountKey, 'moonPackOffersADay'],
  [GamePreferenceKey.subscribePopCount, 'subscriptionOffersADay'],
  [GamePreferenceKey.newcomerOffers, 'newcomerOffersADay'],
  [GamePreferenceKey.ActivityGiftPackShowCountKey, 'giftPackOffersADay'],
  [GamePreferenceKey.BalloonGiftPackShowCountKey, 'balloonPackOffersADay'],
];

/** Values of the player that every analytics event contains. */
const reportedValues: Readonly<Record<string, (player: UserDataModel) => number>> = {
  level: ({ level }) => level,
  diamond: ({ resData }) => resData.getResourceByType(ResourceType.Diamond),
  power: ({ resData }) => resData.getResourceByType(ResourceType.Power),
  star: ({ resData }) => resData.getResourceByType(ResourceType.Star),
  data_version: ({ version }) => version,
};

/**
 * Begins a new day for the player: at a start on a new date, or when the date changes during play.
 */
@registered('OnGameStartManager')
export class OnGameStartManager extends BaseManager {
  override onGameStart(): void {
    const { userData } = PlayerManager.instance;
    for (const [name, read] of Object.entries(reportedValues)) {
      playerPorts.addToReports(name, () => read(userData));
    }
    playerHooks.playBegan.emit();
    this.loginTimeCount();
    EventManager.instance.addListener(DayChangeEvent, this.loginTimeCount, this);
    TickManager.registerTickTokListener(
      TickTokSecond.S,
      (elapsed, now) => playerHooks.secondPassed.emit(elapsed, now),
      this,
    );
  }

  override onAppEnterForeground(): void {
    playerHooks.appReturned.emit();
  }

  /**
   * Begins a new day if the date has changed. Also called before something is counted for today.
   */
  loginTimeCount(): void {
    const { loginTime } = PlayerManager.instance.userData.resData;
    const isNewDay = !hasBegunToday(loginTime);
    if (isNewDay || !hasBegunToday(PlayerPrefs.getInt(LAST_DAY, 0))) this.beginDayOnDevice();
    if (isNewDay) this.beginPlayerDay(loginTime, TickManager.timestamp);
  }

  private beginDayOnDevice(): void {
    PlayerPrefs.setInt(LAST_DAY, TickManager.timestamp);
    PlayerPrefs.setInt(GamePreferenceKey.UserAdBubbleCount, 0);
    for (const key of flagsClearedDaily) PlayerPrefs.setBool(key, false);
    for (const [key, count] of offersADay) PlayerPrefs.setInt(key, tunables[count]);
    playerHooks.dayBeganOnDevice.emit();
  }

  private beginPlayerDay(lastLoginTime: number, now: number): void {
    const { resData, statisticData, cardData, adData } = PlayerManager.instance.userData;
    resData.loginTime = now;
    resData.onlineDay++;
    resData.freeGashapon = 1;
    resData.maxGashapon = 100_000;
    resData.dailyTaskMaxAdSkipNumber = 0;
    statisticData.dayCompleteMainTaskCount = 0;
    cardData.shareNumber = 0;
    cardData.receiveNumber = 0;
    cardData.videoChestBuyNumber = 0;
    cardData.videoChestByDiamondNumber = 0;
    adData.clearAllSpotNum();

    if (resData.onlineDay >= 2) playerPorts.report('twice', { day: resData.onlineDay });
    playerHooks.dayBegan.emit(lastLoginTime);
    EventManager.dispatch(EventName.AD_STATUS_CHANGE, adData.getVideoSurplus());
    EventManager.dispatch(EventName.ACTIVITY_ONLINE_STATUS_CHANGE);
    PlayerManager.sync();
  }
}

/**
 * Whether the day that began at the timestamp `last` is still running. `last` can be a little in
 * the future: the server may have set the clock back since, and in records of release 1 it is up to
 * a day ahead.
 */
function hasBegunToday(last: number): boolean {
  const ahead = last - TickManager.timestamp;
  return TickManager.isTimeToday(last) || (ahead > 0 && ahead <= DAY);
}
