import { EventName } from '../../core/event-name';
import { registered } from '../../engine';
import { RedDotManager, RedDotType } from '../red-dot-manager';
import { BaseTabView } from './base-tab-view';
import { tabPorts } from './ports';
import { TabStage } from './tab-stage';
import type { TabViewController } from './tab-view-controller';

@registered('TabView')
export class TabView extends BaseTabView {
  declare viewController: TabViewController;

  protected override onInit(): void {
    super.onInit();
    for (const event of [
      EventName.ACTIVITY_OPEN_STATUS_CHANGE,
      EventName.CUP_ACTIVITY_OPEN_STATUS_CHANGE,
    ]) {
      this.addEventListener(event, this.refreshRedDot);
      this.addEventListener(event, this.startCupCountTimer);
    }
  }

  protected override onOpen(): void {
    super.onOpen();
    this.startCupCountTimer();
  }

  protected override customShowViewTabStages(): readonly TabStage[] {
    return tabPorts.cupList() ? [TabStage.Cup] : [];
  }
  protected override onCustomShowViewAt(stage: TabStage): boolean {
    if (stage !== TabStage.Cup) return false;
    this.tabBar.setCurrentSelectedIndex(stage, true);
    this.viewController.showCupView();
    return true;
  }

  /**
   * Called when the list of cups has closed. Marks the previous tab again. Nothing else changes,
   * because the page below the list was open all the time.
   */
  selectPreviousTab(): void {
    this.tabBar.setCurrentSelectedIndex(this.tabBar.previousSelectedIndex, true);
  }

  startCupCountTimer(): void {
    this.startCountDownTimer(TabStage.Cup, tabPorts.currentCupSeconds());
  }

  protected override unlockReachedTabs(): void {
    super.unlockReachedTabs();
    this.refreshRedDot();
  }

  /** Updates the red dot on the tab for cups. */
  refreshRedDot(): void {
    RedDotManager.sendRedDotRefresh([RedDotType.NewChallenge]);
  }
}
