import { BaseController } from '../core/base-controller';
import { Entry } from '../core/entry';
import { Logger } from '../core/logger';
import { type Component, createNamed, registeredName } from '../engine';
import type { AnyView } from './base-view';
import { StepQueue } from './step-queue';
import { ViewManager } from './view-manager';

/** Whatever its view is. */
export type AnyViewController = BaseViewController<AnyView>;

/**
 * Owns one view and lives as long as the game; the view comes and goes. The view's class is the one
 * that is registered under the controller's name without "Controller".
 */
export abstract class BaseViewController<V extends AnyView = AnyView> extends BaseController {
  view: V | null = null;
  /** Whether it is asked to be seen; true also while its prefab is still loading. */
  isViewVisible = false;
  readonly viewManager = Entry.require(ViewManager);
  /** The view's steps, one after the other. */
  readonly steps = new StepQueue();

  viewWillAppear(): void {}
  viewDidAppear(): void {}
  viewWillDisappear(): void {}
  viewDidDisappear(): void {}

  get viewName(): string {
    return (registeredName(this) ?? '').replace('Controller', '');
  }

  getView(): V | null {
    return this.view;
  }

  /** `callback` is called once: when the view is open, or with false when it could not come. */
  showView(param: V['param'], callback?: (controller: this, ok: boolean) => void): void {
    this.viewManager.showView(this, param, (ok) => callback?.(this, ok));
  }

  /** `callback` is called once: when the view is gone, or at once with false when none was there. */
  hideView(callback?: (hidden: boolean) => void): void {
    this.viewManager.hideViewForViewController(this, callback);
  }

  /** The next showing makes a new one. */
  destroyView(): void {
    this.viewManager.destroyView(this);
  }

  /** Calls a method of the view, which may not be there: then it says so and returns nothing. */
  invokeViewMethod<K extends MethodOf<V>>(
    name: K,
    ...args: Parameters<Extract<V[K], Method>>
  ): ReturnType<Extract<V[K], Method>> | undefined {
    const { view } = this;
    if (!view) {
      Logger.error(`-[invoke ${this.viewName}] view is not defined.`);
      return undefined;
    }
    return (view[name] as Method).apply(view, args as never[]) as ReturnType<Extract<V[K], Method>>;
  }

  getOrCreateComponentFromViewNode<T extends Component>(type: new () => T): T | null {
    if (!this.view?.isValid()) return null;
    return this.view.node.getComponent(type) ?? this.view.node.addComponent(type);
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
    this.steps.run(() => {
      if (this.view?.isValid()) this.view.vm_show(this.isViewVisible, param, completion);
    });
  }
}

type Method = (...args: never[]) => unknown;
type MethodOf<V> = { [K in keyof V]: V[K] extends Method ? K : never }[keyof V];
