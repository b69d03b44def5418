/*
 * Turns the hiding of a window into a run of a pop-up flow. Both classes accept a window only
 * while `flows.isIdle` is true, then act on a hide that leaves the screen free.
 */
import type { AnyViewController } from '../../ui/base-view-controller';
import { ViewAction, type ViewActionInterpolator } from '../../ui/view-watchers';
import { closeViewTriggers } from './flows';
import { isScreenFree } from './screen-state';

interface Flows {
  readonly isIdle: boolean;
  executeCloseViewProcess(): void;
  executeCheckTimeoutProcess(): void;
}

/**
 * Any other action gives false at once, without asking `isScreenFree`.
 */
const leavesScreenFree = (action: ViewAction): boolean =>
  action === ViewAction.Hide && isScreenFree();

/** Opens the windows that follow on the store, on rewards and the like. */
export class ViewAutoPopupInterpolator implements ViewActionInterpolator {
  constructor(private readonly flows: Flows) {}

  canDealWithViewController({ viewName }: AnyViewController): boolean {
    // While idle, "StoreView" passes, but "SignInView" doesn't, as it isn't in the set.
    return this.flows.isIdle && closeViewTriggers.has(viewName);
  }

  executeWithViewAction(_controller: AnyViewController, action: ViewAction): void {
    if (leavesScreenFree(action)) this.flows.executeCloseViewProcess();
  }
}

/** Tells of what has timed out while any window was open. */
export class CheckTimeoutInterpolator implements ViewActionInterpolator {
  constructor(private readonly flows: Flows) {}

  canDealWithViewController(): boolean {
    // The name doesn't matter here, so a hiding "StoreView" can be accepted by both classes.
    return this.flows.isIdle;
  }

  executeWithViewAction(_controller: AnyViewController, action: ViewAction): void {
    if (leavesScreenFree(action)) this.flows.executeCheckTimeoutProcess();
  }
}
