import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { GameModule } from '../../core/game-enum';
import { registered } from '../../engine';
import { BaseTabViewController } from './base-tab-view-controller';
import { tabPorts } from './ports';
import { TabStage } from './tab-stage';
import type { TabView } from './tab-view';

@registered('TabViewController')
export class TabViewController extends BaseTabViewController<TabView> {
  override readonly module = GameModule.Main;

  /** Opens the list of cups. */
  showCupView(): void {
    const list = tabPorts.cupList();
    if (!list) return;
    list.showView(undefined, (_, ok) => {
      // The list of cups can't open, so the player is still on the page below. Its tab must be
      // marked again.
      if (!ok && this.isInTabBarStage(TabStage.Cup)) this.selectPreviousTab();
    });
    EventManager.dispatch(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, list.viewName);
  }

  /**
   * Marks the tab of the page that is open, after the list of cups that covered it has closed or
   * couldn't open.
   */
  selectPreviousTab(): void {
    this.loadedView?.selectPreviousTab();
  }
}
