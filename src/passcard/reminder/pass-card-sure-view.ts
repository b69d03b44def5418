/*
 * Turns the two buttons of the closing question into the answers 'stay' and 'leave'. The view
 * keeps no state: the controller closes it and passes the answer on to the reminder, which stays
 * open only for 'stay'.
 */
import { registered } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { PASS_WINDOW_FOLDER } from '../model/pass-define';
import type { PassCardSureViewController } from './remind-view-controllers';

@registered('PassCardSureView')
export class PassCardSureView extends BaseView {
  declare viewController: PassCardSureViewController;
  private readonly parts = this.needs({ stay_btn: PLButton, leave_btn: PLButton });

  override viewPrefabDirectory(): string {
    return PASS_WINDOW_FOLDER;
  }

  protected override onInit(): void {
    this.parts.stay_btn.onTouchEnd = () => this.viewController.closeWithAnswer('stay');
    this.parts.leave_btn.onTouchEnd = () => this.viewController.closeWithAnswer('leave');
  }
}
