import '../../src/engine/host/node/environment';
import { Entry } from '../../src/core/entry';
import { SDKManager } from '../../src/platform/sdk-manager';
import { StoreViewController } from '../../src/store/shop/store-view-controller';
import { type Measurements, ms } from './measure';
import { startUndrawn, timeToOpen, timeToScroll } from './window-figures';

await startUndrawn();
Object.defineProperty(SDKManager.Pay, 'hasPay', { value: true });
const store = Entry.require(StoreViewController);

export const measurements: Measurements = {
  'the store opens, once its bundle is there': async () => ms(await timeToOpen(store), 150),
  'scrolling the store, script of a frame': async () =>
    ms(await timeToScroll(store, 'page_goods'), 1),
};
