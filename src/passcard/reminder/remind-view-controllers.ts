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
  /** Not without a run, and not for a player who has both tracks or can't pay. */
  override showView(
    proposal: PassProposal,
    callback?: (controller: this, ok: boolean) => void,
  ): void {
    const pass = passOf(proposal.name);
    const offer = proposal.offer ?? missingOffer(pass);
    if (pass.passCardData && offer && pass.isWorthBuying(offer) && SDKManager.Pay.hasPay)
      super.showView(proposal, callback);
    else callback?.(this, false);
  }

  override viewWillDisappear(): void {
    Entry.require(PassCardSureViewController).hideView();
  }

  /** All passes share the window, so those that closed with this one have lost their request to it. */
  override viewDidDisappear(): void {
    PopupJudge.request(...reminders.map(({ task }) => task));
  }
}

/** Asks whether the reminder is really to be closed. */
@registered('PassCardSureViewController')
export class PassCardSureViewController extends AnswerViewController<
  PassCardSureView,
  'stay' | 'leave'
> {}
