import { AssetsManager } from '../core/assets/assets-manager';
import type { Feature } from '../core/define-feature';
import { featuresThenScreens, loadViewModules } from '../core/define-feature';
import { Entry } from '../core/entry';
import { coreFeature } from '../core/feature';
import { dropPendingWork, type Prefab, stage } from '../engine';
import { Finger } from '../engine/host/node/finger';
import { openScreen, type Screen } from '../engine/host/node/open-screen';
import { viewsFeature } from './feature';
import { MainUI } from './main-ui';
import { ViewManager } from './view-manager';

/** Everything that a test of views needs: a screen, the services that views use, and a finger. */
export class ViewHarness {
  readonly finger: Finger;
  readonly entry: Entry;

  private readonly started: Feature[] = [];

  /** `loadPrefab` provides the prefabs, in place of the asset bundles. */
  static async create(loadPrefab: (path: string) => Promise<Prefab>): Promise<ViewHarness> {
    const screen = await openScreen();
    screen.host.isWatched = false;
    const harness = new ViewHarness(screen);
    await harness.start(coreFeature);
    Object.assign(AssetsManager.instance, {
      loadPrefabAsync: loadPrefab,
      releaseAsset: () => null,
    });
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

  /** Starts features with their screens. Features that are already running stay as they are. */
  async start(...features: readonly Feature[]): Promise<void> {
    const added = features.filter((feature) => !this.started.includes(feature));
    this.started.push(...added);
    await loadViewModules(added);
    this.entry.installAndCreateFramework(featuresThenScreens(added));
    this.entry.createServices(featuresThenScreens(added));
  }

  /** Waits until loaded files have arrived, then lets time pass. */
  async settle(seconds = 0.5): Promise<void> {
    await new Promise((resolve) => setImmediate(resolve));
    this.screen.wait(seconds);
  }

  destroy(): void {
    dropPendingWork();
    this.entry.destroy();
    stage.root.getComponent(MainUI)?.destroy();
    stage.root.destroyAllChildren();
  }
}
