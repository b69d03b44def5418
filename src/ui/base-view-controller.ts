import { retryLoadWhileWanted } from '../core/assets/load-while-wanted';
import { BaseController } from '../core/base-controller';
import { Entry } from '../core/entry';
import { createRegistered, registeredName, timers } from '../engine';
import type { AnyView, BaseView } from './base-view';
import { VIEW_TIMEOUT } from './slow-load';
import { StepQueue } from './step-queue';
import { ViewManager } from './view-manager';

/**
 * Seconds after the game's start at which `preloadAfterStart` loads a view. By then, the first
 * pages have loaded.
 */
const PRELOAD_DELAY = 25;

export type AnyViewController = BaseViewController<AnyView>;

/**
 * Owns one view. The controller exists as long as the game, while its view can be created and
 * destroyed many times. The view's class is found by the controller's registered name without
 * "Controller".
 */
export abstract class BaseViewController<V extends AnyView = BaseView> extends BaseController {
  view: V | null = null;
  /**
   * Whether the view was requested and hasn't been hidden since. True even while its prefab is
   * still loading.
   */
  isViewVisible = false;
  /**
   * Whether the latest request to show the view was dropped because the player turned to something
   * else while it loaded.
   */
  wasDropped = false;
  /**
   * Whether the view may open above any other and must be dealt with first, such as a chest or a
   * question.
   */
  readonly interrupts: boolean = false;
  /** Text key of the tip that the player sees if the view fails to load or takes too long. */
  readonly lateTip: string = 'UI_wlyc';
  /**
   * Sounds that play when the view opens, or soon after. They load together with the view, because
   * otherwise they would come too late the first time.
   */
  readonly sounds: readonly string[] = [];
  readonly viewManager = Entry.require(ViewManager);
  /** Queue in which the steps of showing and hiding this view run one after the other. */
  readonly steps = new StepQueue();

  viewWillAppear(): void {}
  viewDidAppear(): void {}
  viewWillDisappear(): void {}
  viewDidDisappear(): void {}

  /** The view, or null as long as it can't be used because its prefab hasn't loaded. */
  protected get loadedView(): V | null {
    return this.view?.isValid() ? this.view : null;
  }

  get viewName(): string {
    return (registeredName(this) ?? '').replace('Controller', '');
  }

  /**
   * `callback` is called exactly once: with true when the view is open, or with false if it
   * couldn't open.
   */
  showView(param: V['param'], callback?: (controller: this, ok: boolean) => void): void {
    this.viewManager.showView(this, param, (ok) => callback?.(this, ok));
  }

  /**
   * Shows the view while the game waits for it. Resolves with true when the view is open. Resolves
   * with false if it can't open, or isn't there after `VIEW_TIMEOUT` seconds. After that it no
   * longer opens.
   */
  async showWithTimeout(param: V['param']): Promise<boolean> {
    const opening = new Promise<boolean>((resolve) =>
      this.viewManager.showView(this, param, resolve),
    );
    // This timer starts after the one in `showView`, so that the player is told about the delay
    // before the view is given up.
    const lateness = timers.delay(VIEW_TIMEOUT, () => {
      // The view may have loaded just now and still be opening.
      if (!this.view?.isActive()) this.viewManager.hideViewForViewController(this);
    });
    const isOpen = await opening;
    timers.cancel(lateness);
    return isOpen;
  }

  /**
   * `callback` is called exactly once: with true when the view has gone, or at once with false if
   * there was no view to hide.
   */
  hideView(callback?: (hidden: boolean) => void): void {
    this.viewManager.hideViewForViewController(this, callback);
  }

  /**
   * Resolves when the view has closed, or when it turns out that it can't open. Resolves at once if
   * the view is neither open nor loading.
   */
  untilClosed(): Promise<void> {
    return this.viewManager.untilClosed(this);
  }

  /**
   * Opens the view like `showWithTimeout`, then waits until it has closed again. Resolves with
   * whether it had opened.
   */
  async showUntilClosed(param: V['param']): Promise<boolean> {
    const isOpen = await this.showWithTimeout(param);
    await this.untilClosed();
    return isOpen;
  }

  /**
   * Loads the view's files, so that it later opens without a wait. Errors are ignored here:
   * `showView` loads the files again and reports a failure.
   */
  preloadView(): void {
    this.viewManager.preloadViewController(this).catch(() => {});
  }

  /**
   * For views that every player soon sees: loads the files `delay` seconds after the game's start
   * and retries until it works. So even the first opening is quick, and doesn't need a connection.
   */
  protected preloadAfterStart(delay = PRELOAD_DELAY): void {
    const { viewManager } = this;
    const load = () => viewManager.preloadViewController(this);
    const isWanted = () => Entry.getManager(ViewManager) === viewManager;
    timers.delay(delay, () => void retryLoadWhileWanted(this.viewName, load, isWanted));
  }

  /** Destroys the view. The next `showView` creates a new one. */
  destroyView(): void {
    this.viewManager.destroyView(this);
  }

  // ---- for the framework ----

  /**
   * Creates the view object, unless it exists. The module with the view's class must have loaded.
   */
  vm_init(): V {
    if (this.view) return this.view;
    const view = createRegistered<V>(this.viewName);
    if (!view) {
      const advice = `List its module under "views" in its feature, and register the class with that name`;
      throw new Error(`No view class is registered as "${this.viewName}". ${advice}.`);
    }
    view.vm_initController(this);
    this.view = view;
    return view;
  }

  /** Opens the loaded view. If `isViewVisible` is false, the view stays hidden. */
  vm_onViewShow(param: V['param'], completion?: () => void): void {
    this.loadedView?.vm_show(this.isViewVisible, param, completion);
  }
}
