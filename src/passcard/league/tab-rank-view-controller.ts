import { Entry } from '../../core/entry';
import { registered } from '../../engine';
import { GuideManager } from '../../guide/guide-manager';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { TabBarViewController } from '../../ui/tabs/tab-bar-view-controller';
import { TabStage } from '../../ui/tabs/tab-stage';
import type { TabRankView } from './tab-rank-view';

@registered('TabRankViewController')
export class TabRankViewController extends TabBarViewController<TabRankView> {
  /**
   * Shows the player that the tab has been unlocked, and starts the guide to it. Returns false if
   * the tab is still locked or the guide isn't due.
   */
  tryStartUnlockGuide(): boolean {
    const tabs = Entry.require(TabBarManager).currentTabViewController;
    return tabs?.tryExecuteTabUnlockGuide(TabStage.Rank, 'ClickRankTabChecker') ?? false;
  }

  protected override onFocus(): void {
    // The player has found the page, so the guide to it is no longer needed.
    GuideManager.instance.finishGuide('ClickRankTabChecker');
  }
}
