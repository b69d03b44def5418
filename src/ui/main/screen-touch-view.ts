/*
 * Passes the taps that its `TapObserver` reports on to the view controller, which holds the
 * registered callbacks and runs them, so the view itself keeps no list of listeners.
 */
import { registered, TapObserver } from '../../engine';
import { BaseView } from '../base-view';
import type { ScreenTouchViewController } from './screen-touch-view-controller';

/** Covers the whole screen to notice taps, but doesn't block them. */
@registered('ScreenTouchView')
export class ScreenTouchView extends BaseView {
  declare viewController: ScreenTouchViewController;

  private readonly parts = this.needs({ taps: TapObserver });

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/main';
  }

  protected override onInit(): void {
    this.parts.taps.onTap = () => this.viewController.runTapCallbacks();
  }
}
