import { AssetsManager } from '../core/assets/assets-manager';
import type { Feature } from '../core/define-feature';
import { loadViewModules, partsInStartOrder } from '../core/define-feature';
import { Entry } from '../core/entry';
import { coreFeature } from '../core/feature';
import { haltEngine, type Prefab, stage } from '../engine';
import { Finger } from '../engine/host/node/finger';
import { openScreen, type Screen } from '../engine/host/node/open-screen';
import { viewsFeature } from './feature';
import { MainUI } from './main-ui';
import { ViewManager } from './view-manager';

/** For tests: the screen with all that views need, and a finger. */
export class ViewHarness {
  readonly finger: Finger;
  readonly entry: Entry;

  private readonly started: Feature[] = [];

  /** Prefabs come from `load` instead of bundles. */
  static async open(load: (path: string) => Promise<Prefab>): Promise<ViewHarness> {
    const screen = await openScreen();
    screen.host.isWatched = false;
    const harness = new ViewHarness(screen);
    await harness.start(coreFeature);
    Object.assign(AssetsManager.instance, { loadPrefabAsync: load, releaseAsset: () => null });
    await harness.start(viewsFeature);
    return harness;
  }

  private constructor(readonly screen: Screen) {
    this.finger = new Finger(screen);
    stage.root.addComponent(MainUI);
    this.entry = stage.root.addComponent(Entry);
  }

  get views(): ViewManager {
    return Entry.require(ViewManager);
  }

  /** Adds features with their screens. Those that run already are left as they are. */
  async start(...features: readonly Feature[]): Promise<void> {
    const added = features.filter((feature) => !this.started.includes(feature));
    this.started.push(...added);
    await loadViewModules(added);
    this.entry.install(partsInStartOrder(added));
    this.entry.createServices(partsInStartOrder(added));
  }

  /** Lets what is loaded arrive, then time pass. */
  async settle(seconds = 0.5): Promise<void> {
    await new Promise((resolve) => setImmediate(resolve));
    this.screen.wait(seconds);
  }

  close(): void {
    haltEngine();
    this.entry.destroy();
    stage.root.getComponent(MainUI)?.destroy();
    stage.root.destroyAllChildren();
  }
}
