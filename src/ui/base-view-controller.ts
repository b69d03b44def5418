import { loadWhileWanted } from '../core/assets/load-while-wanted';
import { BaseController } from '../core/base-controller';
import { Entry } from '../core/entry';
import { createNamed, registeredName, timers } from '../engine';
import type { AnyView, BaseView } from './base-view';
import { VIEW_TIMEOUT } from './slow-load';
import { StepQueue } from './step-queue';
import { ViewManager } from './view-manager';

/** Seconds after the game's start, when its first pages are there. */
const PRELOAD_DELAY = 25;

/** Whatever its view is. */
export type AnyViewController = BaseViewController<AnyView>;

/**
 * Owns one view and lives as long as the game; the view comes and goes. The view's class is the one
 * that is registered under the controller's name without "Controller".
 */
export abstract class BaseViewController<V extends AnyView = BaseView> extends BaseController {
  view: V | null = null;
  /** Whether it is asked to be seen; true also while its prefab is still loading. */
  isViewVisible = false;
  /** It didn't come, as the player has turned to something else while it loaded. */
  wasDropped = false;
  /** It may come over whatever else is open, and has to be dealt with first, as a chest or a question. */
  readonly interrupts: boolean = false;
  /** The tip for a player who waits for it in vain. */
  readonly lateTip: string = 'UI_wlyc';
  /** What is heard as it opens, or soon after: they load beside it, or the first time they would come too late. */
  readonly sounds: readonly string[] = [];
  readonly viewManager = Entry.require(ViewManager);
  /** The view's steps, one after the other. */
  readonly steps = new StepQueue();

  viewWillAppear(): void {}
  viewDidAppear(): void {}
  viewWillDisappear(): void {}
  viewDidDisappear(): void {}

  /** The view, unless its prefab is still on its way: then there is nothing to ask of it. */
  protected get loadedView(): V | null {
    return this.view?.isValid() ? this.view : null;
  }

  get viewName(): string {
    return (registeredName(this) ?? '').replace('Controller', '');
  }

  /** `callback` is called once: when the view is open, or with false when it could not come. */
  showView(param: V['param'], callback?: (controller: this, ok: boolean) => void): void {
    this.viewManager.showView(this, param, (ok) => callback?.(this, ok));
  }

  /**
   * For a game that stands still meanwhile. Settles when the view is open, or with false when it can't
   * come or is late; then it doesn't come any more.
   */
  async showWithTimeout(param: V['param']): Promise<boolean> {
    const opening = new Promise<boolean>((resolve) =>
      this.viewManager.showView(this, param, resolve),
    );
    // Begun last, so that the player has been told by then.
    const lateness = timers.delay(VIEW_TIMEOUT, () => {
      // It may have come just now, and be on its way in.
      if (!this.view?.isActive()) this.viewManager.hideViewForViewController(this);
    });
    const isOpen = await opening;
    timers.cancel(lateness);
    return isOpen;
  }

  /** `callback` is called once: when the view is gone, or at once with false when none was there. */
  hideView(callback?: (hidden: boolean) => void): void {
    this.viewManager.hideViewForViewController(this, callback);
  }

  /** Resolves when the view has closed, or can't open; at once if it is neither open nor loading. */
  untilClosed(): Promise<void> {
    return this.viewManager.untilClosed(this);
  }

  /** Opens the view as `showSoon` does. Resolves with whether it opened, but only when it has closed again. */
  async showUntilClosed(param: V['param']): Promise<boolean> {
    const isOpen = await this.showWithTimeout(param);
    await this.untilClosed();
    return isOpen;
  }

  /** So that it opens without a wait. Should the files fail, the showing tries again and says so. */
  preloadView(): void {
    this.viewManager.preloadViewController(this).catch(() => {});
  }

  /** For a view that each player soon meets: not even the first one comes late, nor in a tunnel. */
  protected preloadAfterStart(delay = PRELOAD_DELAY): void {
    const { viewManager } = this;
    const load = () => viewManager.preloadViewController(this);
    const isWanted = () => Entry.getManager(ViewManager) === viewManager;
    timers.delay(delay, () => void loadWhileWanted(this.viewName, load, isWanted));
  }

  /** The next showing makes a new one. */
  destroyView(): void {
    this.viewManager.destroyView(this);
  }

  // ---- for the framework ----

  /** Makes the view object, once its module is there. */
  vm_init(): V {
    if (this.view) return this.view;
    const view = createNamed<V>(this.viewName);
    if (!view) {
      const advice = `Name its module under views of its feature, and register its class by that name`;
      throw new Error(`There is no view "${this.viewName}". ${advice}.`);
    }
    view.vm_initController(this);
    this.view = view;
    return view;
  }

  vm_onViewShow(param: V['param'], completion?: () => void): void {
    this.loadedView?.vm_show(this.isViewVisible, param, completion);
  }
}
