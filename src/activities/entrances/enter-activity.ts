import { tunables } from '../../config/tunables';
import { tip } from '../../core/tips-manager';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import type { Activity } from '../activity';

/** From this level on, buttons also tell of what is to come. */
const SHOW_LEVEL = 4;

/** Whether the buttons of events are there: not where nobody can pay. */
export const hasEventButtons = (): boolean =>
  SDKManager.Pay.hasPay && PlayerManager.instance.userData.level >= SHOW_LEVEL;

/** The level from which events can be played, unless they have their own. */
export const eventLevel = (): number => tunables.eventLevel;

/** Whether a tap may open an activity's window. If not, a tip tells the player why. */
export function checkCanEnter(activity: Activity, level = eventLevel()): boolean {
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
