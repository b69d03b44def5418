/*
 * Turns the cup tab of the cup module's own bar into an exit: the item gets a leaving label and
 * icon, and its custom action starts a change to the main module instead of opening a page.
 */
import { Entry } from '../../core/entry';
import { GameModule } from '../../core/game-enum';
import { i18nManager } from '../../core/i18n-manager';
import { Label, registered, Sprite } from '../../engine';
import { BaseTabView } from './base-tab-view';
import { TabBarManager } from './tab-bar-manager';
import { TabStage } from './tab-stage';

@registered('CupTabView')
export class CupTabView extends BaseTabView {
  protected override onInit(): void {
    super.onInit();
    const item = this.tabBar.barItemAtIndex(TabStage.Cup)?.node;
    if (!item) return;
    item.child('name').component(Label).string = i18nManager.getLabel('cup_leave');
    item.child('icon').component(Sprite).frame = item.child('way_back').component(Sprite).frame;
  }

  protected override customShowViewTabStages(): readonly TabStage[] {
    return [TabStage.Cup];
  }

  /** In the cup module, the tab for cups leads back to the main module. */
  protected override onCustomShowViewAt(): boolean {
    // The manager queues the change, which goes on after this method has returned.
    void Entry.require(TabBarManager).switchBetween(GameModule.Cup, GameModule.Main);
    return true;
  }
}
