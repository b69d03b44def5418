/*
 * Prepares the shared stage for view tests that get their prefabs from a function. `open` waits
 * for the screen, and the constructor then adds the main UI and the entry to the stage's root and
 * creates the managers by name. A test gets its controllers from `controller`, moves time on with
 * `settle`, and has to call `close` at the end, or the nodes stay on the stage.
 */
import { AssetsManager } from '../core/assets/assets-manager';
import { Entry } from '../core/entry';
import '../core/event-manager';
import '../core/timer-manager';
import '../core/tips-manager';
import { type Prefab, stage } from '../engine';
import { Finger } from '../engine/host/node/finger';
import { openScreen, type Screen } from '../engine/host/node/open-screen';
import type { AnyViewController } from './base-view-controller';
import './loading-manager';
import { MainUI } from './main-ui';
import './mask-manager';
import { ViewManager } from './view-manager';

const managers = ['AssetsManager', 'TimerManager', 'EventManager', 'ViewManager', 'MaskManager'];

/** For tests: the screen with all that views need, and a finger. */
export class ViewBench {
  readonly finger: Finger;
  readonly entry: Entry;

  /** Prefabs come from `load` instead of bundles. */
  static async open(load: (path: string) => Promise<Prefab>): Promise<ViewBench> {
    const screen = await openScreen();
    screen.host.isWatched = false;
    return new ViewBench(screen, load);
  }

  private constructor(
    readonly screen: Screen,
    load: (path: string) => Promise<Prefab>,
  ) {
    this.finger = new Finger(screen);
    stage.root.addComponent(MainUI);
    this.entry = stage.root.addComponent(Entry);
    for (const name of managers) this.entry.createManager(name);
    // The replacement needs the `AssetsManager` created above, and comes before the last two
    // managers, so that prefabs they may request on creation come from `load` too.
    Object.assign(AssetsManager.instance, { loadPrefabAsync: load, releaseAsset: () => null });
    for (const name of ['LoadingManager', 'TipsManager']) this.entry.createManager(name);
  }

  get views(): ViewManager {
    return this.entry.getManager(ViewManager) as ViewManager;
  }

  controller<T extends AnyViewController>(type: new () => T): T {
    const controller = new type();
    // Two calls with the same type give two separate controllers.
    controller.gm_init(this.views);
    controller.init();
    return controller;
  }

  /** Lets what is loaded arrive, then time pass. */
  async settle(seconds = 0.5): Promise<void> {
    // Promise callbacks that are already due run before `setImmediate` fires, so they don't miss
    // the time that passes next.
    await new Promise((resolve) => setImmediate(resolve));
    this.screen.wait(seconds);
  }

  close(): void {
    this.entry.destroy();
    stage.root.getComponent(MainUI)?.destroy();
    stage.root.destroyAllChildren();
  }
}
