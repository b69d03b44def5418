import { callSafely } from '../engine';
import type { AnyViewController } from './base-view-controller';

export enum ViewAction {
  None = 0,
  Show = 1,
  Hide = 2,
}

/** Called each time the watched view is shown or hidden, until it calls `stop`. */
export type ViewWatcher = (
  controller: AnyViewController,
  action: ViewAction,
  stop: () => void,
) => void;

/**
 * A watcher for all views. Each time a view is shown or hidden, the watcher is asked whether it
 * handles that view.
 */
export interface ViewActionInterpolator {
  canDealWithViewController(controller: AnyViewController): boolean;
  executeWithViewAction(controller: AnyViewController, action: ViewAction): void;
}

/**
 * Notifies watchers when views are shown or hidden. A watcher can be registered for the name of a
 * view or for a controller.
 */
export class ViewWatchers {
  private readonly watchers = new Map<string | AnyViewController, readonly ViewWatcher[]>();
  private readonly interpolators = new Set<ViewActionInterpolator>();

  add(target: string | AnyViewController, watcher: ViewWatcher): void {
    this.watchers.set(target, [...this.watchersOf(target), watcher]);
  }

  remove(target: string | AnyViewController, watcher: ViewWatcher): void {
    const index = this.watchersOf(target).indexOf(watcher);
    if (index >= 0) this.watchers.set(target, this.watchersOf(target).toSpliced(index, 1));
  }

  addForAllViews(watcher: ViewActionInterpolator): void {
    this.interpolators.add(watcher);
  }

  notify(controller: AnyViewController, action: ViewAction): void {
    const { viewName } = controller;
    for (const watcher of [...this.watchersOf(viewName), ...this.watchersOf(controller)]) {
      const stop = () => {
        this.remove(viewName, watcher);
        this.remove(controller, watcher);
      };
      callSafely(`A watcher of ${viewName}`, () => watcher(controller, action, stop));
    }
    for (const interpolator of this.interpolators) {
      callSafely(`A watcher of ${viewName}`, () => {
        if (interpolator.canDealWithViewController(controller)) {
          interpolator.executeWithViewAction(controller, action);
        }
      });
    }
  }

  private watchersOf(target: string | AnyViewController): readonly ViewWatcher[] {
    return this.watchers.get(target) ?? [];
  }
}
