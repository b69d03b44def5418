/*
 * Shows the number of refunded stars and, when the button is tapped, has the controller grant
 * them, starting from the place of that number.
 */
import { Label, registered } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import type { MigrateViewController } from './migrate-view-controller';

@registered('MigrateView')
export class MigrateView extends BaseView {
  declare viewController: MigrateViewController;

  private readonly parts = this.needs({ count: Label, ok_btn: PLButton });

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/migrate';
  }

  protected override onInit(): void {
    this.parts.ok_btn.onTouchEnd = () =>
      this.viewController.grantStarsAndClose(this.parts.count.node.worldPosition);
  }

  /**
   * The amount must be read before the grant, because it is 0 once `migrated` is set.
   */
  protected override onOpen(): void {
    this.parts.count.string = `×${this.viewController.calculateCostBuildCoins()}`;
  }
}
