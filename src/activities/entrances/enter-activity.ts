import { tunables } from '../../config/tunables';
import { tip } from '../../platform/tip';
import { PlayerManager } from '../../player/player-manager';
import type { Activity } from '../activity';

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
