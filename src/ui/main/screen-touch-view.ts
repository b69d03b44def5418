import { registered, TapObserver } from '../../engine';
import { BaseView } from '../base-view';
import type { ScreenTouchViewController } from './screen-touch-view-controller';

/** Lies over the screen and takes nothing. */
@registered('ScreenTouchView')
export class ScreenTouchView extends BaseView {
  declare viewController: ScreenTouchViewController;

  private readonly parts = this.needs({ taps: TapObserver });

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/main';
  }

  protected override onInit(): void {
    this.parts.taps.onTap = () => this.viewController.onTap();
  }
}
