import '../../src/engine/host/node/environment';
import { Entry } from '../../src/core/entry';
import { clock, Node, ScrollView, setHost, stage } from '../../src/engine/index';
import { SDKManager } from '../../src/platform/sdk-manager';
import { StoreViewController } from '../../src/store/shop/store-view-controller';
import { loadAsset, PictureHost } from '../picture/content';
import { startGame } from '../picture/open-game';
import { type Measurements, timeOf } from './measure';

const host = new PictureHost({ width: 750, height: 1624 });
setHost(host);
await stage.open();
await host.openContent();
stage.root.addChild(new Node('root').setSize(750, 1624));
await startGame({ load: loadAsset });
Object.defineProperty(SDKManager.Pay, 'hasPay', { value: true });
// A canvas without a graphics chip says nothing about phones.
stage.close();

const store = Entry.require(StoreViewController);

/** Builds the window anew, up to its first frame. */
async function open(): Promise<number> {
  store.destroyView();
  const start = performance.now();
  store.showView(undefined);
  while (!store.view?.isActive()) await new Promise((resolve) => setImmediate(resolve));
  clock.step(1 / 60);
  return performance.now() - start;
}

export const measurements: Measurements = {
  'the store opens, once its bundle is there': async () => {
    await open();
    const times = [await open(), await open(), await open()];
    return { value: times.sort((a, b) => a - b)[1] ?? 0, unit: 'ms', goal: 150 };
  },
  'scrolling the store, script of a frame': async () => {
    await open();
    const scroll = store.view?.getComponentWithName('page_goods', ScrollView);
    if (!scroll) throw new Error('The store has no page of goods.');
    let y = 0;
    const value = await timeOf(() => {
      y = (y + 17) % scroll.maxOffset.y;
      scroll.scrollTo({ y });
      clock.step(1 / 60);
    }, 600);
    return { value, unit: 'ms', goal: 1 };
  },
};
