import { AssetsManager } from '../core/assets/assets-manager';
import { BaseManager } from '../core/base-manager';
import type { ViewLayer } from '../core/framework-enum';
import { uiRoot } from '../core/ports';
import { type Prefab, registered } from '../engine';
import { type AnyViewController, BaseViewController } from './base-view-controller';
import { MainUI } from './main-ui';
import { SlowLoad } from './slow-load';
import { type HideCallback, type ShowCallback, ViewStay } from './view-stay';
import {
  type ViewAction,
  type ViewActionInterpolator,
  type ViewWatcher,
  ViewWatchers,
} from './view-watchers';

/** Brings every view onto the screen and takes it away again, on behalf of its controller. */
@registered('ViewManager')
export class ViewManager extends BaseManager {
  private readonly stays = new Map<AnyViewController, ViewStay>();
  private readonly watchers = new ViewWatchers();
  private readonly loads = new Set<SlowLoad>();

  /**
   * A view that is open already gets the parameter at once. `callback` is called once, whatever
   * happens: when the view is open, or with the reason why it could not come.
   */
  showView(controller: AnyViewController, param?: unknown, callback: ShowCallback = nothing): void {
    controller.isViewVisible = true;
    controller.turns.take(() => this.stay(controller).show(param, callback));
  }

  hideViewForViewController(controller: AnyViewController, callback: HideCallback = nothing): void {
    controller.isViewVisible = false;
    controller.turns.take(() => this.stay(controller).hide(callback));
  }

  destroyView(controller: AnyViewController): void {
    controller.isViewVisible = false;
    controller.turns.take(() => this.stay(controller).destroy());
  }

  /** Loads the prefab, so that the view opens without a wait. */
  async preloadViewController<C extends AnyViewController>(
    controller: C | null | undefined,
    callback?: (controller: C, prefab: Prefab) => void,
  ): Promise<Prefab> {
    if (!controller) throw new Error('Preload viewController is null');
    const prefab = await this.stay(controller).preload();
    callback?.(controller, prefab);
    return prefab;
  }

  /**
   * Puts a view on the screen without motion, mask or news: what stands there from the start, or
   * ready to be shown.
   */
  async placeView(controller: AnyViewController, visible = true): Promise<void> {
    const prefab = await this.preloadViewController(controller);
    const view = controller.vm_init();
    if (!view.isValid()) this.stay(controller).attach(view, prefab);
    controller.isViewVisible = visible;
    controller.vm_onViewShow(undefined);
  }

  // ---- layers ----

  /** Moves a view and its mask to the top of a layer. */
  reorderViewLayer(controller: AnyViewController, layer: ViewLayer): void {
    const { view } = controller;
    if (!view?.isValid()) return;
    this.stay(controller).moveMaskTo(layer);
    MainUI.uiContainerForLayer(layer)?.addChild(view.node);
  }

  /** Back to its own layer. */
  resetViewLayer(controller: AnyViewController, siblingIndex = -1): void {
    const { view } = controller;
    if (!view?.isValid()) return;
    this.reorderViewLayer(controller, view.viewOptions.viewLayer);
    if (siblingIndex >= 0) view.node.siblingIndex = siblingIndex;
  }

  // ---- who wants to know ----

  /** Open views with a mask; above 0 means that a popup is open. */
  get showingMaskCount(): number {
    let count = 0;
    for (const stay of this.stays.values()) if (stay.masked) count++;
    return count;
  }

  /** Whether the player waits for a view from the content server. */
  get hadViewOpening(): boolean {
    for (const load of this.loads) if (load.awaited) return true;
    return false;
  }

  /** `target` is a controller, or a view's name. */
  observeOnViewAction(target: string | AnyViewController, watcher: ViewWatcher): void {
    this.watchers.add(target, watcher);
  }

  observeOffViewAction(target: string | AnyViewController, watcher: ViewWatcher): void {
    this.watchers.remove(target, watcher);
  }

  interpolate(interpolator: ViewActionInterpolator): void {
    this.watchers.interpolate(interpolator);
  }

  triggerViewAction(controller: AnyViewController, action: ViewAction): void {
    this.watchers.tell(controller, action);
  }

  // ---- for the framework ----

  /** Shows the player that a prefab is on its way, should it take long. */
  async waitFor(path: string, prefab: Promise<Prefab>): Promise<Prefab> {
    const load = new SlowLoad(path, AssetsManager.instance);
    this.loads.add(load);
    try {
      return await prefab;
    } finally {
      load.end();
      this.loads.delete(load);
    }
  }

  protected override onInit(): void {
    uiRoot.showRootView = (controller) => this.placeView(controller as AnyViewController);
    uiRoot.adoptController = (controller) => {
      if (controller instanceof BaseViewController) controller.gm_init(this);
    };
  }

  /** What views listen to and hold ends with the game. */
  override onDestroy(): void {
    for (const { view } of this.stays.keys()) if (view?.isValid()) view.vm_destroy();
  }

  private stay(controller: AnyViewController): ViewStay {
    let stay = this.stays.get(controller);
    if (!stay) {
      stay = new ViewStay(controller, this);
      this.stays.set(controller, stay);
    }
    return stay;
  }
}

const nothing = (): void => {};
