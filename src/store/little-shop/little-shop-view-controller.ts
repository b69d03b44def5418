import { registered } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { playerPorts } from '../../player/ports';
import { BaseViewController } from '../../ui';
import type { LittleShopView } from './little-shop-view';

/**
 * Looks for paid orders when the window opens and closes, so that goods are delivered even if they
 * come late.
 */
@registered('LittleShopViewController')
export class LittleShopViewController extends BaseViewController<LittleShopView> {
  override viewWillAppear(): void {
    playerPorts.report('unlimitedstore_open', {});
    void SDKManager.Pay.queryOrder(false);
  }

  override viewDidDisappear(): void {
    void SDKManager.Pay.queryOrder(false);
  }
}
