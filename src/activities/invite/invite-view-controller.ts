import { INVITE_LEVEL } from '../../../content/tables/tunables';
import { ShareType } from '../../core/game-enum';
import { registered } from '../../engine';
import { PlatformManager } from '../../platform/platform-manager';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { BaseViewController, RedDotManager, type RedDotState, RedDotType } from '../../ui';
import { Invitations } from './invitations';
import { InviteStatus } from './invite-status';
import type { InviteView } from './invite-view';
import { gameClubPorts } from './ports';

const OPENED_TODAY = 'invite_opened_today';

@registered('InviteViewController')
export class InviteViewController extends BaseViewController<InviteView> {
  canShow(): boolean {
    const { instance } = Invitations;
    return (
      PlatformManager.instance.platform.enableShare() &&
      PlayerManager.instance.userData.level >= INVITE_LEVEL &&
      (instance.hasStepWithStatus(InviteStatus.Open) ||
        instance.hasStepWithStatus(InviteStatus.Reached) ||
        gameClubPorts.hasClub())
    );
  }

  /**
   * Returns true if a reward can be claimed. Returns 'news' if there are tasks to do, or if the
   * player hasn't opened the window today.
   */
  redDotState(): RedDotState {
    const tasks = gameClubPorts.clubTasks();
    const isOpen = this.canShow();
    if (tasks === true || (isOpen && Invitations.instance.hasStepWithStatus(InviteStatus.Reached)))
      return true;
    return (tasks || (isOpen && !PlayerPrefs.getBool(OPENED_TODAY, false))) && 'news';
  }

  /** Called on each new day, so that the red dot appears until the player opens the window. */
  clearFirstClick(): void {
    this.setRedDotSeen(false);
  }

  invite(): void {
    PlatformManager.instance.platform.invite('', ShareType.INVITE);
  }

  override viewDidDisappear(): void {
    this.setRedDotSeen(true);
  }

  private setRedDotSeen(isSeen: boolean): void {
    PlayerPrefs.setBool(OPENED_TODAY, isSeen);
    RedDotManager.sendRedDotRefresh([RedDotType.Invite]);
  }
}
