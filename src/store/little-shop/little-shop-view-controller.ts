import { registered } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { playerPorts } from '../../player/ports';
import { BaseViewController } from '../../ui';
import type { LittleShopView } from './little-shop-view';

/** Asks for paid orders on the way in and out, so that goods which came late are not missed. */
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
