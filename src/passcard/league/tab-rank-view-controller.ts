import { Entry } from '../../core/entry';
import { registered } from '../../engine';
import { GuideTrigger } from '../../guide/guide-trigger';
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
    const unlocked = (isGuideDue: boolean) => {
      if (isGuideDue) GuideTrigger.run('ClickRankTabChecker');
      else if (tabs?.isRankTabUnlocked) tabs.unlockBarItemAtIndex(TabStage.Rank);
    };
    return tabs?.tryExecuteTabUnlockGuide(TabStage.Rank, 'ClickRankTabChecker', unlocked) ?? false;
  }

  protected override onFocus(): void {
    if (this.view?.isValid()) this.view.node.active = true;
  }

  protected override onResign(): void {
    if (this.view?.isValid()) this.view.node.active = false;
  }
}
