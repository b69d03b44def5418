import { Entry } from '../../core/entry';
import { registered } from '../../engine';
import { GuideManager } from '../../guide/guide-manager';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { TabBarViewController } from '../../ui/tabs/tab-bar-view-controller';
import { TabStage } from '../../ui/tabs/tab-stage';
import type { TabRankView } from './tab-rank-view';

/** The page behind the rank tab. */
@registered('TabRankViewController')
export class TabRankViewController extends TabBarViewController<TabRankView> {
  /** Returns whether the tab opens before the player's eyes now. */
  tryStartUnlockGuide(): boolean {
    const tabs = Entry.require(TabBarManager).currentTabViewController;
    return tabs?.tryExecuteTabUnlockGuide(TabStage.Rank, 'ClickRankTabChecker') ?? false;
  }

  protected override onFocus(): void {
    // Nobody is shown the way to where they have been.
    GuideManager.instance.finishGuide('ClickRankTabChecker');
  }
}
