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
    return NoticeBoard.instance.notices.some(({ hasGift }) => hasGift);
  }

  /**
   * Shows all notices if the player opened them from the drawer, and otherwise only those with a
   * gift.
   */
  showNormalNoticeView(showsAll: boolean): void {
    const notices = NoticeBoard.instance.notices.filter(({ hasGift }) => showsAll || hasGift);
    if (notices.length > 0) this.showView(notices);
  }

  protected override onGameStart(): void {
    this.scope.add(NoticeBoard.instance.changed, () => {
      RedDotManager.sendRedDotRefresh([RedDotType.Notice]);
      PopupJudge.request('NoticeViewTask');
    });
  }
}
