/*
 * Shows the invitation with a pulsing link button. A tap goes to the controller, which opens the
 * group's link if there is one and saves the visit, and then the window closes. Because of the
 * saved visit, the invitation no longer opens without a tap.
 */
import { Node, registered } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { startGreeting } from '../../ui/greeting';
import { popUpAndPulseTween } from '../../ui/reward/celebration';
import type { TapEnterGroupDailyShowViewController } from './tap-enter-group-daily-show-view-controller';

@registered('TapEnterGroupDailyShowView')
export class TapEnterGroupDailyShowView extends BaseView {
  declare viewController: TapEnterGroupDailyShowViewController;
  private readonly parts = this.needs({ banner: Node, link_btn: PLButton });

  override viewPrefabDirectory(): string {
    return 'remote/-tapEnterGroup/tapentergroupview/prefab';
  }

  protected override onInit(): void {
    const { banner, link_btn } = this.parts;
    link_btn.onTouchEnd = () => {
      this.viewController.openGroupAndStopAsking();
      this.close();
    };
    popUpAndPulseTween(link_btn.node).start();
    startGreeting(banner);
  }
}
