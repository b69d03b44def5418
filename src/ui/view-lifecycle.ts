import { AssetsManager } from '../core/assets/assets-manager';
import { viewModules } from '../core/define-feature';
import { Entry } from '../core/entry';
import { EventManager } from '../core/event-manager';
import { FrameworkEvent, type ViewLayer } from '../core/framework-enum';
import { Logger } from '../core/logger';
import type { TimerHandle } from '../core/timer-manager';
import { TipsManager } from '../core/tips-manager';
import { classNamed, guarded, type Prefab, timers } from '../engine';
import type { AnyView } from './base-view';
import type { AnyViewController } from './base-view-controller';
import { Cover } from './cover';
import { MainUI } from './main-ui';
import { type MaskHandle, MaskManager } from './mask-manager';
import { viewAnimatorFor } from './view-animator';
import type { ViewManager } from './view-manager';
import { ViewAction } from './view-watchers';

/** Called once, whatever happens. */
export type ShowCallback = (ok: boolean, error?: Error) => void;
/** Called once; false when no view was there to hide. */
export type HideCallback = (hidden: boolean) => void;

/**
 * One controller's view on the screen, from the loading of its prefab to its destruction, with its
 * mask and what it covers. All steps run in the controller's queue, so each begins when the one
 * before it is complete.
 */
export class ViewLifecycle {
  /** The view's code and prefab, loaded or on their way. */
  private assets: Promise<Prefab> | null = null;
  /** The load that a showing waits for. */
  private coming: Promise<Prefab> | null = null;
  /** Who waits for it to open; the first one's parameter counts. */
  private awaiting: { readonly param: unknown; readonly callbacks: ShowCallback[] } | null = null;
  private leaving: HideCallback[] | null = null;
  /** Others were told of its showing, and not yet of its hiding. */
  private announced = false;
  private mask: MaskHandle = 0;
  private cover: Cover | null = null;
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

  /** The game has ended: what is still on its way stays unused. */
  end(): void {
    this.coming = null;
    timers.cancel(this.destroyTimer);
    const { view } = this.controller;
    if (view?.isValid()) view.vm_destroy();
  }

  moveMaskTo(layer: ViewLayer): void {
    Entry.require(MaskManager).reorderMaskLayer(this.mask, layer);
  }

  // ---- steps: each runs in the controller's queue ----

  show(param: unknown, callback: ShowCallback): void {
    const { controller } = this;
    timers.cancel(this.destroyTimer);
    if (this.leaving) controller.view?.vm_settle();
    controller.isViewVisible = true;
    const { view } = controller;
    if (view?.isActive()) {
      Logger.info(`${controller.viewName} is already show`);
      settleShow(callback, true);
      view.vm_open(param);
    } else if (view?.isValid()) {
      this.open(view, param, [callback]);
    } else if (this.awaiting) {
      this.awaiting.callbacks.push(callback);
    } else {
      this.awaiting = { param, callbacks: [callback] };
      void this.load();
    }
  }

  hide(callback: HideCallback): void {
    const { controller } = this;
    controller.isViewVisible = false;
    if (this.leaving) {
      this.leaving.push(callback);
      return;
    }
    controller.view?.vm_settle();
    this.clear();
    this.giveUp(new Error(`${controller.viewName} was hidden before it came.`));
    const { view } = controller;
    if (!view?.isValid() || !(view.node.active || view.hideViewRegardlessOfVisible)) {
      settleHide(callback, false);
      return;
    }
    this.leaving = [callback];
    view.vm_hide(() => this.left(view));
  }

  destroy(): void {
    const { controller } = this;
    controller.view?.vm_settle();
    timers.cancel(this.destroyTimer);
    this.clear();
    this.coming = null;
    this.giveUp(new Error(`${controller.viewName} was destroyed before it came.`));
    const { view } = controller;
    controller.view = null;
    view?.vm_destroy();
    this.releasePrefab();
    if (this.announced) this.announce(ViewAction.Hide);
  }

  // ---- loading ----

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

  /** Makes the view of its prefab, on its layer and not seen yet. Fails when they don't fit. */
  attach(view: AnyView, prefab: Prefab): void {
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

  private async loadAssets(): Promise<Prefab> {
    const { viewName } = this.controller;
    if (!classNamed(viewName)) await viewModules[viewName]?.();
    return AssetsManager.instance.loadPrefabAsync(this.controller.vm_init().viewPrefabPath);
  }

  private async load(): Promise<void> {
    const { controller } = this;
    if (this.coming) return;
    const assets = this.preload();
    this.coming = assets;
    let come: () => void;
    try {
      const prefab = await this.manager.waitFor(controller, assets);
      come = () => this.arrive(prefab);
    } catch (error) {
      come = () => this.fail(error);
    }
    controller.steps.run(() => {
      // Destroyed meanwhile: whoever waited was told.
      if (this.coming !== assets) return;
      this.coming = null;
      come();
    });
  }

  private arrive(prefab: Prefab): void {
    const view = this.controller.vm_init();
    try {
      if (!view.isValid()) this.attach(view, prefab);
    } catch (error) {
      this.fail(error);
      return;
    }
    view.vm_setViewAnimator(viewAnimatorFor(view.viewOptions.viewAnimation));
    const { awaiting } = this;
    this.awaiting = null;
    if (awaiting) this.open(view, awaiting.param, awaiting.callbacks);
  }

  private fail(cause: unknown): void {
    const error = cause instanceof Error ? cause : new Error(String(cause));
    const { controller, awaiting } = this;
    Logger.error(`Show View: ${controller.viewName}, Error: ${error.message}`);
    controller.isViewVisible = false;
    if (awaiting) Entry.require(TipsManager).show('UI_wlyc');
    this.giveUp(error);
    this.destroy();
  }

  // ---- showing and hiding ----

  private open(view: AnyView, param: unknown, callbacks: readonly ShowCallback[]): void {
    this.clear();
    const click = () => this.controller.hideView();
    this.mask = Entry.require(MaskManager).showMaskWithViewOptions(view.viewOptions, click);
    Cover.containerOf(view.node)?.addChild(view.node);
    view.vm_show(true, param, () => this.opened(view, callbacks));
  }

  private opened(view: AnyView, callbacks: readonly ShowCallback[]): void {
    for (const callback of callbacks) settleShow(callback, true);
    this.announced = true;
    this.announce(ViewAction.Show);
    const masks = Entry.require(MaskManager);
    masks.unlockMask(this.mask);
    const { showSnapshot, viewLayer } = view.viewOptions;
    if (showSnapshot) this.cover = new Cover(masks.maskNode(this.mask) ?? view.node, viewLayer);
  }

  private left(view: AnyView): void {
    const callbacks = this.leaving ?? [];
    this.leaving = null;
    for (const callback of callbacks) settleHide(callback, true);
    const { destroyWhenClose, destroyDelay } = view.viewOptions;
    this.announced = false;
    if (destroyWhenClose && destroyDelay <= 0) this.destroy();
    else if (destroyWhenClose) {
      this.destroyTimer = timers.delay(destroyDelay, () =>
        this.controller.steps.run(() => this.destroy()),
      );
    }
    this.announce(ViewAction.Hide);
  }

  /** Takes away the mask, and brings back what the view covered. */
  private clear(): void {
    this.cover?.end();
    this.cover = null;
    Entry.require(MaskManager).hideMask(this.mask);
    this.mask = 0;
  }

  private giveUp(error: Error): void {
    const { awaiting } = this;
    this.awaiting = null;
    for (const callback of awaiting?.callbacks ?? []) settleShow(callback, false, error);
  }

  private releasePrefab(): void {
    const { assets } = this;
    this.assets = null;
    // One that is still on its way is given back as soon as it is there.
    assets?.then(
      ({ path }) => AssetsManager.release(path, 'prefab'),
      () => {},
    );
  }

  private announce(action: ViewAction.Show | ViewAction.Hide): void {
    const { controller, manager } = this;
    const event = action === ViewAction.Show ? FrameworkEvent.OpenView : FrameworkEvent.HideView;
    EventManager.dispatch(event, controller.viewName);
    manager.triggerViewAction(controller, action);
  }
}

function settleShow(callback: ShowCallback, ok: boolean, error?: Error): void {
  guarded('The callback of showView', () => callback(ok, error));
}

function settleHide(callback: HideCallback, hidden: boolean): void {
  guarded('The callback of hideView', () => callback(hidden));
}
