import { AssetsManager } from '../core/assets/assets-manager';
import { showLoadFailure } from '../core/assets/newer-game';
import { AudioManager } from '../core/audio-manager';
import { viewModules } from '../core/define-feature';
import { Entry } from '../core/entry';
import { EventManager } from '../core/event-manager';
import { FrameworkEvent, type ViewLayer } from '../core/framework-enum';
import { Logger } from '../core/logger';
import type { TimerHandle } from '../core/timer-manager';
import { classNamed, clock, DOUBLE_TAP, guarded, type Prefab, strayTaps, timers } from '../engine';
import { bareWindowBelow } from './bare-window';
import type { AnyView } from './base-view';
import type { AnyViewController } from './base-view-controller';
import { Cover } from './cover';
import { MainUI } from './main-ui';
import { type MaskHandle, MaskManager } from './mask-manager';
import { SlowLoad } from './slow-load';
import { viewAnimatorFor } from './view-animator';
import type { ViewManager } from './view-manager';
import { ViewAction } from './view-watchers';

/** Called once, whatever happens. */
export type ShowCallback = (ok: boolean, error?: Error) => void;
/** Called once; false when no view was there to hide. */
export type HideCallback = (hidden: boolean) => void;

/**
 * Where a view stands:
 *
 *     absent ──► loading ──► opening ──► open ──► closing ──► kept ──► absent
 *                                ▲                              │
 *                                └──────────────────────────────┘
 *
 * A kept one is hidden and ready to be shown again.
 */
type ViewState = 'absent' | 'loading' | 'opening' | 'open' | 'closing' | 'kept';

interface Showing {
  /** The first request's counts. */
  readonly param: unknown;
  /** In real seconds: the player waits just as long where frames are few. */
  readonly since: number;
  /** On the game's clock: when the player last tapped on a button for it. Null for what comes by itself. */
  tappedAt: number | null;
  readonly callbacks: ShowCallback[];
}

/**
 * Takes one controller's view through its states, with its mask and what it covers. Every request
 * is a step in the controller's queue, and so is the end of every motion: each finds the view in
 * one state and leaves it in one.
 */
export class ViewLifecycle {
  private state: ViewState = 'absent';
  /** The view's code and prefab, loaded or on their way. */
  private assets: Promise<Prefab> | null = null;
  /** The load that will end the state "loading". */
  private coming: SlowLoad | null = null;
  /** Who waits for the view while it loads. */
  private awaiting: Showing | null = null;
  /** Called when the view has closed, or turns out not to open. */
  private closeCallbacks: HideCallback[] = [];
  /** Others were told of its showing, and not yet of its hiding. */
  private isAnnounced = false;
  private mask: MaskHandle = 0;
  private cover: Cover | null = null;
  private dressWindowBelow: (() => void) | null = null;
  private destroyTimer: TimerHandle = 0;

  constructor(
    private readonly controller: AnyViewController,
    private readonly manager: ViewManager,
  ) {}

  get masked(): boolean {
    return this.mask > 0;
  }

  get isAwaited(): boolean {
    return this.awaiting !== null;
  }

  /** See the manager's `hadViewOpening`. */
  get isDownloading(): boolean {
    return this.coming?.awaited ?? false;
  }

  /** When the player last tapped for it, while it loads. */
  get tappedAt(): number | null {
    return this.awaiting?.tappedAt ?? null;
  }

  /** See the manager's. What was asked for by the same tap still comes. */
  dropLate(turned: number): void {
    const { tappedAt } = this;
    if (tappedAt !== null && tappedAt < turned) this.drop();
  }

  // ---- requests ----

  show(param: unknown, callback: ShowCallback): void {
    const { controller } = this;
    const tappedAt = strayTaps.isAnswering ? clock.time : null;
    const showing = { param, since: clock.now, tappedAt, callbacks: [callback] };
    // A view that a full-screen one covers is opened again, so its first opening must be over.
    const isInTheWay = () => this.state === 'closing' || !controller.view?.isActive();
    this.request(isInTheWay, () => {
      controller.isViewVisible = true;
      controller.wasDropped = false;
      const { view } = controller;
      if (this.state === 'loading') {
        const { awaiting } = this;
        if (awaiting) {
          awaiting.callbacks.push(callback);
          awaiting.tappedAt = tappedAt ?? awaiting.tappedAt;
        } else this.awaiting = showing;
        this.coming?.wait();
      } else if (!view?.isValid()) {
        this.awaiting = showing;
        this.load();
      } else if (view.isActive()) {
        Logger.info(`${controller.viewName} is already show`);
        settleShow(callback, true);
        if (tappedAt !== null) strayTaps.buttonChanged();
        else strayTaps.surprise(view.node);
        view.vm_open(param);
      } else {
        this.open(view, showing);
      }
    });
  }

  hide(callback: HideCallback): void {
    const { controller } = this;
    this.request(
      () => this.state === 'opening',
      () => {
        controller.isViewVisible = false;
        this.closeCallbacks.push(callback);
        if (this.state === 'closing') return;
        this.giveUp(new Error(`${controller.viewName} was hidden before it came.`));
        this.uncover();
        const { view } = controller;
        // The pages of the tab bar switch their nodes on and off themselves.
        const isThere = view?.isValid() && (view.node.active || view.hideViewRegardlessOfVisible);
        if (view && isThere) this.close(view);
        else this.reportClosed(false);
      },
    );
  }

  /** See the manager's `untilClosed`. */
  whenClosed(callback: () => void): void {
    const { isViewVisible, view } = this.controller;
    if (isViewVisible || view?.isActive()) this.closeCallbacks.push(callback);
    else callback();
  }

  destroy(): void {
    this.request(always, () => {
      this.giveUp(new Error(`${this.controller.viewName} was destroyed before it came.`));
      this.remove();
      this.reportClosed(true);
      if (this.isAnnounced) this.announce(ViewAction.Hide);
    });
  }

  /** On the screen, or ready to be shown, without motion, mask or news. It moves only when it is shown again. */
  place(prefab: Prefab, isVisible: boolean): void {
    const { controller } = this;
    this.request(always, () => {
      const view = controller.vm_init();
      if (!view.isValid()) this.attach(view, prefab);
      controller.isViewVisible = isVisible;
      this.become(isVisible ? 'open' : 'kept');
      controller.vm_onViewShow(undefined);
      view.vm_setViewAnimator(viewAnimatorFor(view.viewOptions.viewAnimation));
      const { awaiting } = this;
      this.awaiting = null;
      for (const callback of awaiting?.callbacks ?? []) settleShow(callback, true);
    });
  }

  /** One load serves all who ask, and the view that is made of it. */
  preload(): Promise<Prefab> {
    if (this.assets) return this.assets;
    const assets = this.loadAssets();
    assets.catch(() => {
      if (this.assets === assets) this.assets = null;
    });
    this.assets = assets;
    return assets;
  }

  /** See the manager's `endDepartures`. */
  endDeparture(): void {
    const { controller } = this;
    if (this.state === 'closing') controller.steps.run(() => controller.view?.vm_settle());
  }

  moveMaskTo(layer: ViewLayer): void {
    Entry.require(MaskManager).reorderMaskLayer(this.mask, layer);
  }

  /** The game has ended: what is still on its way stays unused. */
  end(): void {
    this.become('absent');
    const { view } = this.controller;
    if (view?.isValid()) view.vm_destroy();
  }

  // ---- steps ----

  /** A motion that is in the way comes to its full end first, in a step of its own. */
  private request(isMotionInTheWay: () => boolean, step: () => void): void {
    const { controller } = this;
    controller.steps.run(() => {
      if (isMotionInTheWay()) controller.view?.vm_settle();
    }, step);
  }

  /** Whatever was to come of the state before is off. */
  private become(state: ViewState): void {
    timers.cancel(this.destroyTimer);
    this.coming = null;
    this.state = state;
  }

  // ---- loading ----

  private load(): void {
    this.become('loading');
    const assets = this.preload();
    const load = new SlowLoad(this.controller, AssetsManager.instance);
    load.wait();
    this.coming = load;
    const settle = (then: () => void) => {
      load.end();
      this.controller.steps.run(() => {
        // Destroyed meanwhile: whoever waited was told.
        if (this.coming === load) then();
      });
    };
    assets.then(
      (prefab) => settle(() => this.arrive(prefab)),
      (error: unknown) => settle(() => this.fail(error)),
    );
  }

  private async loadAssets(): Promise<Prefab> {
    const { viewName, sounds } = this.controller;
    void Entry.getManager(AudioManager)?.preloadSounds(sounds);
    if (!classNamed(viewName)) await viewModules[viewName]?.();
    return AssetsManager.instance.loadPrefabAsync(this.controller.vm_init().viewPrefabPath);
  }

  private arrive(prefab: Prefab): void {
    const { awaiting, tappedAt, controller } = this;
    const hasTurned = tappedAt !== null && this.manager.hasTurnedAfter(tappedAt);
    if (hasTurned) this.drop();
    if (!awaiting || hasTurned) {
      // A view that was never seen must not be at work. Its files stay.
      this.become('absent');
      return;
    }
    const view = controller.vm_init();
    try {
      if (!view.isValid()) this.attach(view, prefab);
    } catch (error) {
      this.fail(error);
      return;
    }
    this.become('kept');
    view.vm_setViewAnimator(viewAnimatorFor(view.viewOptions.viewAnimation));
    this.awaiting = null;
    this.open(view, awaiting);
  }

  /** Makes the view of its prefab, on its layer and not seen yet. Fails when they don't fit. */
  private attach(view: AnyView, prefab: Prefab): void {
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

  private fail(cause: unknown): void {
    const error = cause instanceof Error ? cause : new Error(String(cause));
    const { controller, awaiting } = this;
    Logger.error(`Show View: ${controller.viewName}, Error: ${error.message}`);
    controller.isViewVisible = false;
    if (awaiting) showLoadFailure(cause, controller.lateTip);
    this.giveUp(error);
    this.remove();
    this.reportClosed(false);
  }

  private drop(): void {
    this.controller.wasDropped = true;
    this.controller.hideView();
  }

  private giveUp(error: Error): void {
    const { awaiting } = this;
    this.coming?.stopWaiting();
    this.awaiting = null;
    for (const callback of awaiting?.callbacks ?? []) settleShow(callback, false, error);
  }

  // ---- showing and hiding ----

  private open(view: AnyView, { param, since, tappedAt, callbacks }: Showing): void {
    const { controller } = this;
    const { showMask } = view.viewOptions;
    const waited = clock.now - since;
    const isAwaited = tappedAt !== null && waited <= PROMPT;
    if (!isAwaited || waited > DOUBLE_TAP) strayTaps.surprise(view.node, showMask, isAwaited);
    const isDestination = showMask && !controller.interrupts;
    if (tappedAt !== null && isDestination) this.manager.dropLate(tappedAt);
    this.uncover();
    this.become('opening');
    const click = () => controller.hideView();
    this.mask = Entry.require(MaskManager).showMaskWithViewOptions(view.viewOptions, click);
    Cover.containerOf(view.node)?.addChild(view.node);
    if (view.viewOptions.baresWindowBelow) this.dressWindowBelow = bareWindowBelow(view.node);
    controller.vm_onViewShow(param, () => {
      this.become('open');
      for (const callback of callbacks) settleShow(callback, true);
      this.announce(ViewAction.Show);
      const masks = Entry.require(MaskManager);
      masks.unlockMask(this.mask);
      const { showSnapshot, viewLayer } = view.viewOptions;
      if (showSnapshot) this.cover = new Cover(masks.maskNode(this.mask) ?? view.node, viewLayer);
    });
  }

  private close(view: AnyView): void {
    this.become('closing');
    if (view.viewOptions.showMask) strayTaps.windowWent();
    view.vm_hide(() => {
      this.become('kept');
      this.reportClosed(true);
      const { destroyWhenClose, destroyDelay } = view.viewOptions;
      if (destroyWhenClose && destroyDelay <= 0) this.remove();
      else if (destroyWhenClose) {
        this.destroyTimer = timers.delay(destroyDelay, () => this.destroy());
      }
      this.announce(ViewAction.Hide);
    });
  }

  private reportClosed(wasHidden: boolean): void {
    for (const callback of this.closeCallbacks.splice(0)) {
      guarded('A callback of a closed view', () => callback(wasHidden));
    }
  }

  /** Takes away the mask, and brings back what the view covered. */
  private uncover(): void {
    this.cover?.end();
    this.cover = null;
    this.dressWindowBelow?.();
    this.dressWindowBelow = null;
    Entry.require(MaskManager).hideMask(this.mask);
    if (this.mask) this.manager.endShadeAfter(0.5);
    this.mask = 0;
  }

  private remove(): void {
    const { controller, assets } = this;
    this.uncover();
    this.become('absent');
    const { view } = controller;
    controller.view = null;
    view?.vm_destroy();
    this.assets = null;
    // A prefab that is still on its way is given back as soon as it is there.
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

/** Seconds: whoever has waited longer for a view taps on meanwhile, or looks elsewhere. */
const PROMPT = 1;

const always = (): boolean => true;

function settleShow(callback: ShowCallback, ok: boolean, error?: Error): void {
  guarded('The callback of showView', () => callback(ok, error));
}
