import { tunables } from '../../config/tunables';
import { Entry } from '../../core/entry';
import { TipsManager } from '../../core/tips-manager';
import { PlayerManager } from '../../player/player-manager';
import type { Activity } from '../activity';

/** The level from which events can be played, unless they have their own. */
export const eventLevel = (): number => tunables.eventLevel;

/** Whether a tap may open an activity's window. If not, a tip tells the player why. */
export function checkCanEnter(activity: Activity, level = eventLevel()): boolean {
  const tips = Entry.require(TipsManager);
  if (PlayerManager.instance.userData.level < level) {
    tips.show('activity_start_level', [level]);
    return false;
  }
  if (activity.isOnlineButNotOpen()) {
    tips.show('UI_national_comingsoon');
    return false;
  }
  return true;
}
