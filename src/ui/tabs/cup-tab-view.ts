import { Entry } from '../../core/entry';
import { GameModule } from '../../core/game-enum';
import { i18nManager } from '../../core/i18n-manager';
import { Label, registered } from '../../engine';
import { BaseTabView } from './base-tab-view';
import { TabBarManager } from './tab-bar-manager';
import { TabStage } from './tab-stage';

@registered('CupTabView')
export class CupTabView extends BaseTabView {
  protected override onInit(): void {
    super.onInit();
    const name = this.tabBar.barItemAtIndex(TabStage.Cup)?.node.find('name')?.getComponent(Label);
    if (name) name.string = i18nManager.getLabel('cup_leave');
  }

  protected override customShowViewTabStages(): readonly TabStage[] {
    return [TabStage.Cup];
  }

  /** The cup's own item leads out of it, back to the main module. */
  protected override onCustomShowViewAt(): boolean {
    void Entry.require(TabBarManager).switchBetween(GameModule.Cup, GameModule.Main);
    return true;
  }
}
