import { BaseManager } from '../core/base-manager';
import { Entry } from '../core/entry';
import type { ViewLayer } from '../core/framework-enum';
import { TipsManager } from '../core/tips-manager';
import { clock, type Prefab, registered, stage, timers } from '../engine';
import type { AnyViewController } from './base-view-controller';
import { LoadingManager } from './loading-manager';
import { MainUI } from './main-ui';
import { MaskManager } from './mask-manager';
import { type HideCallback, type ShowCallback, ViewLifecycle } from './view-lifecycle';
import {
  type ViewAction,
  type ViewActionInterpolator,
  type ViewWatcher,
  ViewWatchers,
} from './view-watchers';

/** Brings every view onto the screen and takes it away again, on behalf of its controller. */
@registered('ViewManager')
export class ViewManager extends BaseManager {
  private readonly lifecycles = new Map<AnyViewController, ViewLifecycle>();
  private readonly watchers = new ViewWatchers();
  private hasEnded = false;
  /** The curtain is down. Behind it views come and go without motion. */
  isCurtainDown = false;

  /**
   * A view that is open already gets the parameter at once. `callback` is called once, whatever
   * happens: when the view is open, or with the reason why it could not come.
   */
  showView(controller: AnyViewController, param?: unknown, callback: ShowCallback = noop): void {
    controller.isViewVisible = true;
    this.request(controller, (lifecycle) => lifecycle.show(param, callback));
  }

  hideViewForViewController(controller: AnyViewController, callback: HideCallback = noop): void {
    controller.isViewVisible = false;
    this.request(controller, (lifecycle) => lifecycle.hide(callback));
  }

  /**
   * Resolves when the controller's view has closed, or can't open. Resolves at once if the view is neither
   * open nor loading, and never after the game has ended, so that nothing continues in the next game.
   */
  untilClosed(controller: AnyViewController): Promise<void> {
    return new Promise((resolve) => {
      this.lifecycleOf(controller).callWhenClosed(() => this.hasEnded || resolve());
    });
  }

  /**
   * Drops the windows that the player had tapped for before `turned`, and that are still loading, and what
   * the other thumb holds: since then the player has turned to something else. A shade that waits for a
   * window goes, too, and tips that were read.
   */
  dropLoadingViews(tappedBefore = clock.time): void {
    stage.touches.cancelAll();
    for (const lifecycle of this.lifecycles.values()) lifecycle.dropIfTappedBefore(tappedBefore);
    Entry.getManager(MaskManager)?.fadeLingeringMask();
    Entry.getManager(TipsManager)?.removeReadTips();
  }

  /** What is on its way out is gone at once, with its shade. */
  finishClosingViews(): void {
    for (const lifecycle of this.lifecycles.values()) lifecycle.finishClosing();
    Entry.getManager(MaskManager)?.removeFadingMask();
  }

  /** A shade that waits for a window goes after so many seconds, unless one is on its way by then. */
  fadeLingeringMaskAfter(seconds: number): void {
    timers.delay(seconds, () => {
      const isFollowed = this.isAnyViewAwaited || Entry.getManager(LoadingManager)?.isWaiting;
      if (!isFollowed) Entry.getManager(MaskManager)?.fadeLingeringMask();
    });
  }

  /** Whether the player has tapped, after that time, for another window that is still loading. */
  hasTappedForOtherViewAfter(time: number): boolean {
    // A window that interrupts doesn't replace the others.
    return [...this.lifecycles].some(
      ([{ interrupts }, { tappedAt }]) => !interrupts && tappedAt !== null && tappedAt > time,
    );
  }

  destroyView(controller: AnyViewController): void {
    controller.isViewVisible = false;
    this.request(controller, (lifecycle) => lifecycle.destroy());
  }

  /** Loads the prefab, so that the view opens without a wait. */
  async preloadViewController<C extends AnyViewController>(
    controller: C | null | undefined,
    callback?: (controller: C, prefab: Prefab) => void,
  ): Promise<Prefab> {
    if (!controller) throw new Error('Preload viewController is null');
    const prefab = await this.lifecycleOf(controller).preload();
    callback?.(controller, prefab);
    return prefab;
  }

  /**
   * Puts a view on the screen without motion, mask or news: what stands there from the start, or
   * ready to be shown.
   */
  async placeView(controller: AnyViewController, visible = true): Promise<void> {
    const prefab = await this.preloadViewController(controller);
    this.request(controller, (lifecycle) => lifecycle.place(prefab, visible));
  }

  // ---- layers ----

  /** Moves a view and its mask to the top of a layer. */
  reorderViewLayer(controller: AnyViewController, layer: ViewLayer): void {
    const { view } = controller;
    if (!view?.isValid()) return;
    this.lifecycleOf(controller).moveMaskTo(layer);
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
    return this.maskedControllers.length;
  }

  /** Those of them that have come over the others, and are to be dealt with first. */
  get interruptionCount(): number {
    return this.maskedControllers.filter(({ interrupts }) => interrupts).length;
  }

  /** Whether the player waits for a view, and hasn't been told yet that it is late. */
  get hadViewOpening(): boolean {
    for (const lifecycle of this.lifecycles.values()) if (lifecycle.isPlayerWaiting) return true;
    return false;
  }

  /** Whether any view is asked for and has not come yet, from wherever it loads. */
  get isAnyViewAwaited(): boolean {
    for (const lifecycle of this.lifecycles.values()) if (lifecycle.isAwaited) return true;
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
    this.watchers.notify(controller, action);
  }

  // ---- for the framework ----

  /** What views listen to and hold ends with the game. */
  override onDestroy(): void {
    this.hasEnded = true;
    for (const lifecycle of this.lifecycles.values()) lifecycle.dispose();
  }

  private get maskedControllers(): AnyViewController[] {
    const controllers: AnyViewController[] = [];
    for (const [one, { hasMask }] of this.lifecycles) if (hasMask) controllers.push(one);
    return controllers;
  }

  /** What a flow still asks for after the game has ended is dropped. */
  private request(controller: AnyViewController, ask: (lifecycle: ViewLifecycle) => void): void {
    if (!this.hasEnded) ask(this.lifecycleOf(controller));
  }

  private lifecycleOf(controller: AnyViewController): ViewLifecycle {
    let lifecycle = this.lifecycles.get(controller);
    if (!lifecycle) {
      lifecycle = new ViewLifecycle(controller, this);
      this.lifecycles.set(controller, lifecycle);
    }
    return lifecycle;
  }
}

const noop = (): void => {};
