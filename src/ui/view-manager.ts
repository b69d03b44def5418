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

/** Shows and hides all views, on behalf of their controllers. */
@registered('ViewManager')
export class ViewManager extends BaseManager {
  private readonly lifecycles = new Map<AnyViewController, ViewLifecycle>();
  private readonly watchers = new ViewWatchers();
  private hasEnded = false;
  /** Whether the curtain is down. Behind it, views open and close without a motion. */
  isCurtainDown = false;

  /**
   * Opens the controller's view. If it is already open, it gets the new parameter at once.
   * `callback` is called exactly once: when the view is open, or with the reason why it couldn't
   * open.
   */
  showView(controller: AnyViewController, param?: unknown, callback: ShowCallback = noop): void {
    controller.isViewVisible = true;
    this.requestUnlessEnded(controller, (lifecycle) => lifecycle.show(param, callback));
  }

  hideViewForViewController(controller: AnyViewController, callback: HideCallback = noop): void {
    controller.isViewVisible = false;
    this.requestUnlessEnded(controller, (lifecycle) => lifecycle.hide(callback));
  }

  /**
   * Resolves when the controller's view has closed or failed to open, or at once if it is neither
   * open nor loading. Never resolves after the game has ended, so that nothing continues in the
   * next game.
   */
  untilClosed(controller: AnyViewController): Promise<void> {
    return new Promise((resolve) => {
      this.lifecycleOf(controller).callWhenClosed(() => this.hasEnded || resolve());
    });
  }

  /**
   * Called when the player has turned to something else. Drops windows that are still loading, if
   * the player tapped for them before `tappedBefore`, and cancels the touches of all fingers. Also
   * removes a dark mask that waits for another window, and earlier tips as soon as they were on the
   * screen long enough to be read.
   */
  cancelTouchesAndPendingUi(tappedBefore = clock.time): void {
    stage.touches.cancelAll();
    for (const lifecycle of this.lifecycles.values()) lifecycle.cancelPendingShow(tappedBefore);
    Entry.getManager(MaskManager)?.fadeLingeringMask();
    Entry.getManager(TipsManager)?.removeTipsOnceRead(tappedBefore);
  }

  finishClosingViews(): void {
    for (const lifecycle of this.lifecycles.values()) lifecycle.skipClosingMotion();
    Entry.getManager(MaskManager)?.removeFadingMask();
  }

  /**
   * Fades out the dark mask of a closed window after `seconds`, unless a view is about to open by
   * then or the game is waiting for something. The mask may have stayed dark for a next window that
   * never opened.
   */
  fadeUnneededMaskAfter(seconds: number): void {
    timers.delay(seconds, () => {
      const isFollowed = this.isAnyViewPending || Entry.getManager(LoadingManager)?.isWaiting;
      if (!isFollowed) Entry.getManager(MaskManager)?.fadeLingeringMask();
    });
  }

  /** Whether the player has tapped later than `after` for another window that is still loading. */
  hasTappedForOtherView(after: number): boolean {
    // Windows that interrupt, such as chests, open in addition to the others and don't replace
    // them.
    return [...this.lifecycles].some(
      ([{ interrupts }, { pendingShowTapTime }]) =>
        !interrupts && pendingShowTapTime !== null && pendingShowTapTime > after,
    );
  }

  destroyView(controller: AnyViewController): void {
    controller.isViewVisible = false;
    this.requestUnlessEnded(controller, (lifecycle) => lifecycle.destroy());
  }

  /** Loads the view's code and prefab, so that the view later opens without a wait. */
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
   * Puts a view on the screen or, if `visible` is false, makes it ready to be shown. There is no
   * motion and no mask, and watchers aren't notified. For views that are on the screen from the
   * start.
   */
  async placeView(controller: AnyViewController, visible = true): Promise<void> {
    const prefab = await this.preloadViewController(controller);
    this.requestUnlessEnded(controller, (lifecycle) =>
      lifecycle.placeWithoutMotion(prefab, visible),
    );
  }

  // ---- layers ----

  /** Moves a view and its mask to the top of a layer. */
  reorderViewLayer(controller: AnyViewController, layer: ViewLayer): void {
    const { view } = controller;
    if (!view?.isValid()) return;
    this.lifecycleOf(controller).moveMaskTo(layer);
    MainUI.uiContainerForLayer(layer)?.addChild(view.node);
  }

  /**
   * Moves a view back to its own layer: to the position `siblingIndex`, or by default in front of
   * the layer's other views.
   */
  resetViewLayer(controller: AnyViewController, siblingIndex = -1): void {
    const { view } = controller;
    if (!view?.isValid()) return;
    this.reorderViewLayer(controller, view.viewOptions.viewLayer);
    if (siblingIndex >= 0) view.node.siblingIndex = siblingIndex;
  }

  // ---- open views, and who is notified of them ----

  /**
   * Number of open views with a mask. Only windows have one, so the number is above 0 as long as a
   * window is open.
   */
  get showingMaskCount(): number {
    return this.maskedControllers.length;
  }

  /**
   * Number of open windows that interrupt the others and must be dealt with first, such as chests.
   */
  get interruptingWindowCount(): number {
    return this.maskedControllers.filter(({ interrupts }) => interrupts).length;
  }

  /**
   * Whether the player is waiting for a view to open. No longer true after a tip has said that the
   * view is late.
   */
  get hadViewOpening(): boolean {
    for (const lifecycle of this.lifecycles.values()) if (lifecycle.isPlayerWaiting) return true;
    return false;
  }

  /**
   * Whether any view was requested and hasn't opened yet. Unlike `hadViewOpening`, this stays true
   * after a tip has said that the view is late.
   */
  get isAnyViewPending(): boolean {
    for (const lifecycle of this.lifecycles.values()) if (lifecycle.isShowPending) return true;
    return false;
  }

  /**
   * Calls `watcher` each time the view is shown or hidden. `target` is the view's name or its
   * controller.
   */
  observeOnViewAction(target: string | AnyViewController, watcher: ViewWatcher): void {
    this.watchers.add(target, watcher);
  }

  /** Removes a watcher that `observeOnViewAction` has added. */
  observeOffViewAction(target: string | AnyViewController, watcher: ViewWatcher): void {
    this.watchers.remove(target, watcher);
  }

  /**
   * Adds a watcher for all views. When a view is shown or hidden, the watcher is called if it can
   * deal with that view.
   */
  interpolate(watcher: ViewActionInterpolator): void {
    this.watchers.addForAllViews(watcher);
  }

  triggerViewAction(shownOrHidden: AnyViewController, action: ViewAction): void {
    this.watchers.notify(shownOrHidden, action);
  }

  // ---- for the framework ----

  /** Ends all views with the game, so that they release everything that they listen to or hold. */
  override onDestroy(): void {
    this.hasEnded = true;
    for (const lifecycle of this.lifecycles.values()) lifecycle.dispose();
  }

  private get maskedControllers(): AnyViewController[] {
    const controllers: AnyViewController[] = [];
    for (const [one, { hasMask }] of this.lifecycles) if (hasMask) controllers.push(one);
    return controllers;
  }

  /**
   * Passes a request to the view's lifecycle, unless the game has ended. Some code may still be
   * running after the end.
   */
  private requestUnlessEnded(
    controller: AnyViewController,
    ask: (lifecycle: ViewLifecycle) => void,
  ): void {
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
