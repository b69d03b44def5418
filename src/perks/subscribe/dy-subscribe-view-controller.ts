import { tip } from '../../core/tips-manager';
import { registered } from '../../engine';
import { NoticesViewController, SubscribeIdType } from './notices-view-controller';

const { powerRemind, boxRemind, activityOpenNotice } = SubscribeIdType;

/** The window in which the player accepts ByteDance's notices. An entrance button opens it. */
@registered('DySubscribeViewController')
export class DySubscribeViewController extends NoticesViewController {
  readonly kinds = [powerRemind, boxRemind, activityOpenNotice];

  /**
   * If a player has refused permanently, the host declines without asking them. The tip shows them
   * that nothing has changed.
   */
  protected override onAllDeclined(): void {
    tip('perk_not_done');
  }

  /**
   * Pays the reward at once. The entrance button disappears as soon as all kinds of notices are
   * accepted, so the player couldn't come back for the reward.
   */
  protected onAllAccepted(): void {
    this.grantRewardOnceAndClose();
  }
}
