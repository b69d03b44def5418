import { PopupJudge } from '../../activities/popups/popup-judge';
import { Entry } from '../../core/entry';
import { registered } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { AnswerViewController, BaseViewController } from '../../ui';
import { passOf } from '../model/pass-card-controller';
import type { PassCardRemindView, PassProposal } from './pass-card-remind-view';
import type { PassCardSureView } from './pass-card-sure-view';
import { missingOffer, reminders } from './reminders';

@registered('PassCardRemindViewController')
export class PassCardRemindViewController extends BaseViewController<PassCardRemindView> {
  /**
   * Opens the window only if a run is online, the player can pay, and the offered track still has
   * rewards to unlock.
   */
  override showView(
    proposal: PassProposal,
    callback?: (controller: this, ok: boolean) => void,
  ): void {
    const pass = passOf(proposal.name);
    const offer = proposal.offer ?? missingOffer(pass);
    if (pass.passCardData && offer && pass.canStillBringRewards(offer) && SDKManager.Pay.hasPay)
      super.showView(proposal, callback);
    else callback?.(this, false);
  }

  override viewWillDisappear(): void {
    Entry.require(PassCardSureViewController).hideView();
  }

  /**
   * All passes share this window. If several passes ended at the same time, the pop-up judge
   * dropped the reminders of the others while the window was open, so they are requested again.
   */
  override viewDidDisappear(): void {
    PopupJudge.request(...reminders.map(({ task }) => task));
  }
}

/** Asks whether the player really wants to close the reminder. */
@registered('PassCardSureViewController')
export class PassCardSureViewController extends AnswerViewController<
  PassCardSureView,
  'stay' | 'leave'
> {}
