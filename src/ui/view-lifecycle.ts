import { AssetsManager } from '../core/assets/assets-manager';
import { offerNewerGameOrTip } from '../core/assets/newer-game';
import { AudioManager } from '../core/audio-manager';
import { viewModules } from '../core/define-feature';
import { Entry } from '../core/entry';
import { EventManager } from '../core/event-manager';
import { FrameworkEvent, type ViewLayer } from '../core/framework-enum';
import { Logger } from '../core/logger';
import type { TimerHandle } from '../core/timer-manager';
import { TipsManager } from '../core/tips-manager';
import {
  callSafely,
  clock,
  DOUBLE_TAP_SECONDS,
  type Prefab,
  registeredClass,
  strayTaps,
  timers,
} from '../engine';
import { hideHeaderOfWindowBelow } from './bare-window';
import type { AnyView } from './base-view';
import type { AnyViewController } from './base-view-controller';
import { Cover } from './cover';
import { MainUI } from './main-ui';
import { type MaskHandle, MaskManager } from './mask-manager';
import { SlowLoad } from './slow-load';
import { viewAnimatorFor } from './view-animator';
import type { ViewManager } from './view-manager';
import { ViewAction } from './view-watchers';

/** Called exactly once, whatever happens. */
export type ShowCallback = (ok: boolean, error?: Error) => void;
/** Called exactly once. `hidden` is false if there was no view to hide. */
export type HideCallback = (hidden: boolean) => void;

/**
 * The states of a view:
 *
 *     absent ──► loading ──► opening ──► open ──► closing ──► kept ──► absent
 *                                ▲                              │
 *                                └──────────────────────────────┘
 *
 * In the state "kept", the view is hidden but can be shown again without loading.
 */
type ViewState = 'absent' | 'loading' | 'opening' | 'open' | 'closing' | 'kept';

interface Showing {
  /**
   * If the view is requested several times while it loads, the parameter of the first request
   * counts.
   */
  readonly param: unknown;
  /**
   * Value of `clock.realSeconds` when the view was requested. This is real time, because the player
   * waits just as long if the device draws few frames.
   */
  readonly since: number;
  /**
   * Time on the game's clock when the player last tapped a button that opens the view. Null if the
   * view opens without a tap.
   */
  tappedAt: number | null;
  readonly callbacks: ShowCallback[];
}

/**
 * Takes the view of one controller through its states, together with its mask and the views that it
 * covers. Every request, and the end of every motion, is a step in the controller's queue. So a
 * step never has to deal with a change that is only half done.
 */
export class ViewLifecycle {
  private state: ViewState = 'absent';
  /** The view's code and prefab, which have loaded or are still loading. */
  private assets: Promise<Prefab> | null = null;
  /** The load that the view waits for in the state "loading". Null in all other states. */
  private currentLoad: SlowLoad | null = null;
  /** The requests that wait until the view has loaded. */
  private pendingShow: Showing | null = null;
  /** Called when the view has closed, or when it turns out that it can't open. */
  private closeCallbacks: HideCallback[] = [];
  /** Whether watchers were notified that the view was shown, but not yet that it was hidden. */
  private isAnnounced = false;
  private mask: MaskHandle = 0;
  private cover: Cover | null = null;
  private restoreWindowBelow: (() => void) | null = null;
  private destroyTimer: TimerHandle = 0;

  constructor(
    private readonly controller: AnyViewController,
    private readonly manager: ViewManager,
  ) {}

  get hasMask(): boolean {
    return this.mask > 0;
  }

  /** Whether the view was requested and waits until it has loaded. */
  get isShowPending(): boolean {
    return this.pendingShow !== null;
  }

  /** Whether the player is waiting for the view and hasn't been told yet that it is late. */
  get isPlayerWaiting(): boolean {
    return this.currentLoad?.isPlayerWaiting ?? false;
  }

  /**
   * Time on the game's clock when the player last tapped a button that opens this view. Null if the
   * view isn't waiting to open, or opens without a tap.
   */
  get pendingShowTapTime(): number | null {
    return this.pendingShow?.tappedAt ?? null;
  }

  /**
   * Stops waiting for the view if the player tapped for it before `tappedBefore`. A view that was
   * requested by a tap at exactly that time still opens, because one tap may open several views.
   */
  cancelPendingShow(tappedBefore: number): void {
    const { pendingShowTapTime } = this;
    if (pendingShowTapTime !== null && pendingShowTapTime < tappedBefore) this.dropPendingShow();
  }

  // ---- requests ----

  show(param: unknown, callback: ShowCallback): void {
    const { controller } = this;
    const tappedAt = strayTaps.isHandlingClick ? clock.time : null;
    const showing = { param, since: clock.realSeconds, tappedAt, callbacks: [callback] };
    // Two kinds of motion are completed first: this view's closing, and its opening while a
    // full-screen view covers it (which makes it inactive). This request then opens the view again.
    const isInTheWay = () => this.state === 'closing' || !controller.view?.isActive();
    this.endMotionThenRun(isInTheWay, () => {
      controller.isViewVisible = true;
      controller.wasDropped = false;
      const { view } = controller;
      if (this.state === 'loading') {
        const { pendingShow } = this;
        if (pendingShow) {
          pendingShow.callbacks.push(callback);
          pendingShow.tappedAt = tappedAt ?? pendingShow.tappedAt;
        } else this.pendingShow = showing;
        this.currentLoad?.startWaiting();
      } else if (!view?.isValid()) {
        this.pendingShow = showing;
        this.loadAndOpen();
      } else if (view.isActive()) {
        Logger.info(`${controller.viewName} is already show`);
        callShowCallback(callback, true);
        if (tappedAt !== null) strayTaps.noteButtonReplaced();
        else strayTaps.noteSurprise(view.node);
        view.vm_open(param);
      } else {
        this.open(view, showing);
      }
    });
  }

  hide(callback: HideCallback): void {
    const { controller } = this;
    this.endMotionThenRun(
      () => this.state === 'opening',
      () => {
        controller.isViewVisible = false;
        this.closeCallbacks.push(callback);
        if (this.state === 'closing') return;
        this.failShowRequests(new Error(`${controller.viewName} was hidden before it could open.`));
        this.uncoverViewsBelow();
        const { view } = controller;
        // An inactive view may already be hidden, because the tab bar activates and deactivates the
        // nodes of its pages by itself.
        const isThere = view?.isValid() && (view.node.active || view.hideViewRegardlessOfVisible);
        if (view && isThere) this.close(view);
        else this.callCloseCallbacks(false);
      },
    );
  }

  /**
   * Calls back when the view has closed or can't open, or at once if it is neither open nor
   * loading.
   */
  callWhenClosed(callback: () => void): void {
    const { isViewVisible, view } = this.controller;
    if (isViewVisible || view?.isActive()) this.closeCallbacks.push(callback);
    else callback();
  }

  destroy(): void {
    this.endMotionThenRun(always, () => {
      this.failShowRequests(
        new Error(`${this.controller.viewName} was destroyed before it could open.`),
      );
      this.destroyViewAndReleaseFiles();
      this.callCloseCallbacks(true);
      if (this.isAnnounced) this.announce(ViewAction.Hide);
    });
  }

  /**
   * Puts the view on the screen, or makes it ready to be shown. There is no motion and no mask, and
   * watchers aren't notified. The view's animation is only used when it is hidden or shown later.
   */
  placeWithoutMotion(prefab: Prefab, isVisible: boolean): void {
    const { controller } = this;
    this.endMotionThenRun(always, () => {
      const view = controller.vm_init();
      if (!view.isValid()) this.createHiddenNode(view, prefab);
      controller.isViewVisible = isVisible;
      this.enterStateAndCancelPlans(isVisible ? 'open' : 'kept');
      controller.vm_onViewShow(undefined);
      view.vm_setViewAnimator(viewAnimatorFor(view.viewOptions.viewAnimation));
      const { pendingShow } = this;
      this.pendingShow = null;
      for (const callback of pendingShow?.callbacks ?? []) callShowCallback(callback, true);
    });
  }

  /**
   * Loads the view's code and prefab. All callers share one load, and the view is created from it,
   * so that nothing is loaded twice.
   */
  preload(): Promise<Prefab> {
    if (this.assets) return this.assets;
    const assets = this.loadAssets();
    assets.catch(() => {
      if (this.assets === assets) this.assets = null;
    });
    this.assets = assets;
    return assets;
  }

  skipClosingMotion(): void {
    const { controller } = this;
    if (this.state === 'closing')
      controller.steps.runOrEnqueue(() => controller.view?.vm_stopWaitingForMotion());
  }

  moveMaskTo(layer: ViewLayer): void {
    Entry.require(MaskManager).reorderMaskLayer(this.mask, layer);
  }

  /** Called when the game has ended. Files that are still loading remain unused. */
  dispose(): void {
    this.enterStateAndCancelPlans('absent');
    const { view } = this.controller;
    if (view?.isValid()) view.vm_destroy();
  }

  // ---- steps ----

  /**
   * Runs a step. If the view's opening or closing animation is in the way, that animation is
   * completed first, in a step of its own.
   */
  private endMotionThenRun(isMotionInTheWay: () => boolean, step: () => void): void {
    const { controller } = this;
    controller.steps.runOrEnqueue(() => {
      if (isMotionInTheWay()) controller.view?.vm_stopWaitingForMotion();
    }, step);
  }

  /**
   * Changes the state, and cancels what was planned in the previous one: destroying the view, or
   * opening it when it has loaded.
   */
  private enterStateAndCancelPlans(state: ViewState): void {
    timers.cancel(this.destroyTimer);
    this.currentLoad = null;
    this.state = state;
  }

  // ---- loading ----

  private loadAndOpen(): void {
    this.enterStateAndCancelPlans('loading');
    const assets = this.preload();
    const load = new SlowLoad(this.controller, AssetsManager.instance);
    load.startWaiting();
    this.currentLoad = load;
    // `settle` handles the error if the class can't be loaded or isn't registered.
    Promise.resolve(this.loadClass())
      .then(() => load.reportStart())
      .catch(() => {});
    const settle = (then: () => void) => {
      load.finish();
      this.controller.steps.runOrEnqueue(() => {
        // If the view was destroyed meanwhile, everyone who waited for it has already been
        // notified, and this result isn't needed any more.
        if (this.currentLoad === load) then();
      });
    };
    assets.then(
      (prefab) => settle(() => this.openLoadedViewIfWanted(prefab)),
      (error: unknown) => settle(() => this.handleLoadFailure(error)),
    );
  }

  private async loadAssets(): Promise<Prefab> {
    void Entry.getManager(AudioManager)?.preloadSounds(this.controller.sounds);
    const loadingClass = this.loadClass();
    if (loadingClass) await loadingClass;
    return AssetsManager.instance.loadPrefabAsync(this.controller.vm_init().viewPrefabPath);
  }

  /** Loads the module with the view's class. Returns undefined if the class is there already. */
  private loadClass(): Promise<unknown> | undefined {
    const { viewName } = this.controller;
    return registeredClass(viewName) ? undefined : viewModules[viewName]?.();
  }

  private openLoadedViewIfWanted(prefab: Prefab): void {
    const { pendingShow, pendingShowTapTime, controller } = this;
    const hasTurned =
      pendingShowTapTime !== null && this.manager.hasTappedForOtherView(pendingShowTapTime);
    if (hasTurned) this.dropPendingShow();
    if (!pendingShow || hasTurned) {
      // No view is created, because its code would run although nobody sees it. The loaded files
      // are kept.
      this.enterStateAndCancelPlans('absent');
      return;
    }
    const view = controller.vm_init();
    try {
      if (!view.isValid()) this.createHiddenNode(view, prefab);
    } catch (error) {
      this.handleLoadFailure(error);
      return;
    }
    this.enterStateAndCancelPlans('kept');
    view.vm_setViewAnimator(viewAnimatorFor(view.viewOptions.viewAnimation));
    this.pendingShow = null;
    this.open(view, pendingShow);
  }

  /**
   * Creates the view's node in its layer, still hidden. Throws an error if the prefab lacks
   * something that the view needs.
   */
  private createHiddenNode(view: AnyView, prefab: Prefab): void {
    const node = prefab.instantiate();
    node.active = false;
    try {
      view.vm_init(node);
    } catch (error) {
      node.destroy();
      throw error;
    }
    const layer = MainUI.uiContainerForLayer(view.viewOptions.viewLayer) ?? Entry.instance?.node;
    layer?.addChild(node);
  }

  private handleLoadFailure(cause: unknown): void {
    const error = cause instanceof Error ? cause : new Error(String(cause));
    const { controller, pendingShow } = this;
    Logger.error(`Show View: ${controller.viewName}, Error: ${error.message}`);
    controller.isViewVisible = false;
    if (pendingShow) offerNewerGameOrTip(cause, controller.lateTip);
    this.failShowRequests(error);
    this.destroyViewAndReleaseFiles();
    this.callCloseCallbacks(false);
  }

  private dropPendingShow(): void {
    this.controller.wasDropped = true;
    this.controller.hideView();
  }

  private failShowRequests(error: Error): void {
    const { pendingShow } = this;
    this.currentLoad?.stopWaiting();
    this.pendingShow = null;
    for (const callback of pendingShow?.callbacks ?? []) callShowCallback(callback, false, error);
  }

  // ---- showing and hiding ----

  private open(view: AnyView, { param, since, tappedAt, callbacks }: Showing): void {
    const { controller } = this;
    const { showMask } = view.viewOptions;
    const waited = clock.realSeconds - since;
    const isAwaited = tappedAt !== null && waited <= ATTENTION_SPAN;
    if (!isAwaited || waited > DOUBLE_TAP_SECONDS)
      strayTaps.noteSurprise(view.node, showMask, isAwaited);
    const isDestination = showMask && !controller.interrupts;
    if (tappedAt !== null && isDestination) this.manager.cancelTouchesAndPendingUi(tappedAt);
    else if (showMask) Entry.getManager(TipsManager)?.removeTipsOnceRead();
    this.uncoverViewsBelow();
    this.enterStateAndCancelPlans('opening');
    const click = () => controller.hideView();
    this.mask = Entry.require(MaskManager).showMaskWithViewOptions(view.viewOptions, click);
    Cover.layerContainerOf(view.node)?.addChild(view.node);
    if (view.viewOptions.baresWindowBelow)
      this.restoreWindowBelow = hideHeaderOfWindowBelow(view.node);
    controller.vm_onViewShow(param, () => {
      this.enterStateAndCancelPlans('open');
      for (const callback of callbacks) callShowCallback(callback, true);
      this.announce(ViewAction.Show);
      const masks = Entry.require(MaskManager);
      masks.unlockMask(this.mask);
      const { showSnapshot, viewLayer } = view.viewOptions;
      if (showSnapshot) this.cover = new Cover(masks.maskNode(this.mask) ?? view.node, viewLayer);
    });
  }

  private close(view: AnyView): void {
    this.enterStateAndCancelPlans('closing');
    if (view.viewOptions.showMask) strayTaps.noteWindowClosed();
    view.vm_hide(() => {
      this.enterStateAndCancelPlans('kept');
      this.callCloseCallbacks(true);
      const { destroyWhenClose, destroyDelay } = view.viewOptions;
      if (destroyWhenClose && destroyDelay <= 0) this.destroyViewAndReleaseFiles();
      else if (destroyWhenClose) {
        this.destroyTimer = timers.delay(destroyDelay, () => this.destroy());
      }
      this.announce(ViewAction.Hide);
    });
  }

  private callCloseCallbacks(wasHidden: boolean): void {
    for (const callback of this.closeCallbacks.splice(0)) {
      callSafely('A callback of a closed view', () => callback(wasHidden));
    }
  }

  /** Removes the mask, and shows again what the view has covered. */
  private uncoverViewsBelow(): void {
    this.cover?.uncover();
    this.cover = null;
    this.restoreWindowBelow?.();
    this.restoreWindowBelow = null;
    Entry.require(MaskManager).hideMask(this.mask);
    if (this.mask) this.manager.fadeUnneededMaskAfter(0.5);
    this.mask = 0;
  }

  private destroyViewAndReleaseFiles(): void {
    const { controller, assets } = this;
    this.uncoverViewsBelow();
    this.enterStateAndCancelPlans('absent');
    const { view } = controller;
    controller.view = null;
    view?.vm_destroy();
    this.assets = null;
    // If the prefab is still loading, it is released as soon as it has arrived.
    assets?.then(
      ({ path }) => AssetsManager.release(path, 'prefab'),
      () => {},
    );
  }

  private announce(action: ViewAction.Show | ViewAction.Hide): void {
    const { controller, manager } = this;
    this.isAnnounced = action === ViewAction.Show;
    const event = action === ViewAction.Show ? FrameworkEvent.OpenView : FrameworkEvent.HideView;
    EventManager.dispatch(event, controller.viewName);
    manager.triggerViewAction(controller, action);
  }
}

/**
 * Seconds for which a player keeps waiting for a view after their tap. After that, they look
 * elsewhere or tap on something else.
 */
const ATTENTION_SPAN = 1;

const always = (): boolean => true;

function callShowCallback(callback: ShowCallback, ok: boolean, error?: Error): void {
  callSafely('The callback of showView', () => callback(ok, error));
}
