import { tip } from '../../core/tips-manager';
import { registered } from '../../engine';
import { NoticesViewController, SubscribeIdType } from './notices-view-controller';

const { powerRemind, boxRemind, activityOpenNotice } = SubscribeIdType;

/** ByteDance's notices, behind an entrance button. */
@registered('DySubscribeViewController')
export class DySubscribeViewController extends NoticesViewController {
  readonly kinds = [powerRemind, boxRemind, activityOpenNotice];

  /** Who has refused for good isn't asked any more: the host answers by itself. */
  protected override onAllDeclined(): void {
    tip('perk_not_done');
  }

  /** The entrance goes with the last kind, so the reward can't wait for another tap. */
  protected onAllAccepted(): void {
    this.payOnce();
  }
}
