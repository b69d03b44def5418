import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { ReduceTrackEventNames } from '../core/game-const';
import { GameUtils } from '../core/game-utils';
import { PrefUtils } from '../core/pref-utils';
import { AnalyticsSpot } from '../platform/analytics/analytics-spot';
import { LoginTask } from '../platform/login/login-task';
import { reportRoleInfo } from '../platform/login/report-role-info';
import { AnalyticsChannel, LoginKey } from '../platform/sdk-info';
import { SDKManager } from '../platform/sdk-manager';
import { PlayerManager } from '../player/player-manager';

export type StartStep =
  | 'agree_privacy'
  | 'load_config'
  | 'load_i18n'
  | 'user_login'
  | 'load_root_view'
  | 'preload_res'
  | 'enter_game';

/**
 * Reports how far players get during the start. For new players, each step is also counted once per
 * device.
 */
export function reportStep(step: StartStep): void {
  const { Analytics } = SDKManager;
  const key = `spot_${AnalyticsSpot.NoviceEnter}_step_${step}`;
  if (LoginTask.userData?.playerData.isNew && !PrefUtils.getBool(key, false)) {
    Analytics.trackEvent(AnalyticsSpot.NoviceEnter).parameter('step', step).flush();
    PrefUtils.setBool(key, true);
  }
  Analytics.trackEvent('game_enter').parameter('step', step).flush();
}

export function reportLoadingScreen(): void {
  SDKManager.Analytics.trackEvent('app_loading_show').flush(AnalyticsChannel.QH);
}

/**
 * Lets only a few players report the frequent events, so that analytics doesn't receive too many.
 */
export function registerCheckers(): void {
  SDKManager.Analytics.needTrackCheckers.push(shouldTrackEvent);
}

const shouldTrackEvent = (name: string): boolean =>
  !ReduceTrackEventNames.has(name) ||
  PlayerManager.instance.userData.playerData.needTrackEvent ||
  GameUtils.isTest();

export function reportFutureLevelUps(): void {
  const tell = () => reportRoleInfo(PlayerManager.instance.userData.playerData, LoginKey.Levelup);
  EventManager.instance.addListener(EventName.UP_LEVEL, tell, null);
}

export function reportUserUnclaimedData(): void {
  const { datas } = PlayerManager.instance.userData.unclaimedData.unclaimedItemData;
  if (datas.length === 0) return;
  const data = datas.map(({ itemId, count }) => `${itemId}:${count}`).join(',');
  SDKManager.Analytics.trackEvent('user_unclaimed_data').parameter('data', data).flush();
}
