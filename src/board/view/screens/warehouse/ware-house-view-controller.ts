/*
 * Registers the controller of the warehouse's window and requests the window's preload when the
 * game starts.
 */
import { registered } from '../../../../engine';
import { BaseViewController } from '../../../../ui';
import type { WareHouseView } from './ware-house-view';

@registered('WareHouseViewController')
export class WareHouseViewController extends BaseViewController<WareHouseView> {
  protected override onGameStart(): void {
    this.preloadAfterStart();
  }
}
