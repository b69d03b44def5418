/*
 * Chooses which notices the window gets and tells others about changes. Each change of the board
 * refreshes the red dot and requests the popup.
 */
import { registered } from '../../engine';
import { BaseViewController, RedDotManager, RedDotType } from '../../ui';
import { PopupJudge } from '../popups/popup-judge';
import { NoticeBoard } from './notice-board';
import type { NoticeView } from './notice-view';

@registered('NoticeViewController')
export class NoticeViewController extends BaseViewController<NoticeView> {
  get canShowView(): boolean {
    return NoticeBoard.instance.notices.length > 0;
  }

  hasNoticeReward(): boolean {
    return NoticeBoard.instance.notices.some(({ hasUnclaimedGift }) => hasUnclaimedGift);
  }

  /** Opens the window with all notices, as the drawer does, or only with those that have a gift. */
  showNormalNoticeView(includesGiftless: boolean): void {
    const notices = NoticeBoard.instance.notices.filter(
      ({ hasUnclaimedGift }) => includesGiftless || hasUnclaimedGift,
    );
    // The view needs at least one notice, because it computes its page modulo the number of
    // notices.
    if (notices.length > 0) this.showView(notices);
  }

  protected override onGameStart(): void {
    this.scope.add(NoticeBoard.instance.changed, () => {
      RedDotManager.sendRedDotRefresh([RedDotType.Notice]);
      // The name must match the key under which the feature provides the popup task.
      PopupJudge.request('NoticeViewTask');
    });
  }
}
