import { tunables } from '../../config/tunables';
import { tip } from '../../core/tips-manager';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import type { Activity } from '../activity';

/** From this level on, players see the buttons of live events, even if they can't play them yet. */
const SHOW_LEVEL = 4;

/** Whether the buttons of live events are shown. They are missing where payment isn't available. */
export const canShowEventButtons = (): boolean =>
  SDKManager.Pay.hasPay && PlayerManager.instance.userData.level >= SHOW_LEVEL;

/**
 * The level from which live events can be played. Some events have a level of their own instead.
 */
export const requiredEventLevel = (): number => tunables.eventLevel;

/**
 * Returns whether a tap may open the window of a live event. If not, a tip tells the player why.
 */
export function canEnterOrExplain(activity: Activity, level = requiredEventLevel()): boolean {
  if (PlayerManager.instance.userData.level < level) {
    tip('activity_start_level', [level]);
    return false;
  }
  if (activity.isOnlineButNotOpen()) {
    tip('UI_national_comingsoon');
    return false;
  }
  return true;
}
