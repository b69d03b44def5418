import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import type { Scope } from '../../core/port';
import { timers } from '../../engine';
import { playerHooks } from '../../player/ports';
import { type AnyViewController, ViewManager } from '../../ui';
import { ViewAction, type ViewActionInterpolator } from '../../ui/view-watchers';
import { PopupJudge } from './popup-judge';
import { occasions } from './popup-order';

/** Seconds between two requests for the pop-ups in `OnlineInterval`. */
const ONLINE_INTERVAL = 30;

/** If one of these windows closes, the player has finished something, and pop-ups are requested. */
export const windowsFollowedByPopups: ReadonlySet<string> = new Set([
  'GiftPackView',
  'StoreView',
  'StoreHotSaleQuickView',
  'PlusPowerView',
  'RewardView',
]);

/** Requests the pop-ups of each occasion. */
export const ViewAutoPopupFlow = {
  /**
   * Starts to request pop-ups: every 30 seconds, on a new day, when a live event opens or closes,
   * and when one of the windows in `windowsFollowedByPopups` closes.
   */
  warmUp(scope: Scope): void {
    const { runOnlineIntervalProcess } = ViewAutoPopupFlow;
    const loop = timers.loop(ONLINE_INTERVAL, ONLINE_INTERVAL, runOnlineIntervalProcess);
    scope.defer(() => timers.cancel(loop));
    // Players who never close the game also get the gifts of a new day.
    scope.add(playerHooks.dayBegan, () => PopupJudge.request(...occasions.GameStart));
    EventManager.instance.addListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, () =>
      PopupJudge.request(...occasions.EventChange),
    );
    Entry.require(ViewManager).interpolate(new ViewAutoPopupInterpolator());
  },

  executeGameStartProcess: () => PopupJudge.requestWelcomePopups(...occasions.GameStart),
  executeLevelUpProcess: () => PopupJudge.requestWelcomePopups(...occasions.LevelUp),
  executeCloseViewProcess: () => PopupJudge.request(...occasions.CloseView),
  /** Called when the player leaves the board. */
  executeGiftViewProcess2: () => PopupJudge.request(...occasions.DisplayGiftFlow2),
  executePageChangeProcess: () => PopupJudge.request(...occasions.PageChange),
  runOnlineIntervalProcess: () => PopupJudge.request(...occasions.OnlineInterval),
};

/** Requests pop-ups when one of the windows in `windowsFollowedByPopups` closes. */
class ViewAutoPopupInterpolator implements ViewActionInterpolator {
  canDealWithViewController({ viewName }: AnyViewController): boolean {
    return windowsFollowedByPopups.has(viewName);
  }

  executeWithViewAction(_controller: AnyViewController, action: ViewAction): void {
    if (action === ViewAction.Hide) ViewAutoPopupFlow.executeCloseViewProcess();
  }
}
