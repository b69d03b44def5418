import { Entry } from '../../core/entry';
import type { AnyView } from '../base-view';
import { BaseViewController } from '../base-view-controller';
import { StatusBarViewController } from '../status/status-bar-view-controller';
import type { BaseTabViewController } from './base-tab-view-controller';

/** Base of the pages that the tab bar leads to. */
export abstract class TabBarViewController<
  V extends AnyView = AnyView,
> extends BaseViewController<V> {
  /** Of the module that the page belongs to; set when it is shown for the first time. */
  tabViewController: BaseTabViewController | null = null;
  isFocused = false;

  /** Whether the bar stays in view while the page is on top. */
  get showTabBar(): boolean {
    return true;
  }

  /** Behind the curtain without motion: it would show how the bar leaves. */
  focus(animating = true): void {
    this.isFocused = true;
    if (this.showTabBar) this.tabViewController?.bringTabBarToVision();
    else this.tabViewController?.getTabBarOutOfVision(animating);
    if (this.loadedView) this.loadedView.node.active = true;
    this.onFocus();
  }

  resign(): void {
    this.isFocused = false;
    if (this.loadedView) this.loadedView.node.active = false;
    Entry.getController(StatusBarViewController)?.removePageFlights();
    this.onResign();
  }

  protected onFocus(): void {}
  protected onResign(): void {}

  /** The way to this page is over. */
  onTabBarTransiteFocus(): void {}

  /** Brings what the page shows. Never fails, and settles after a short while at most. */
  loadAllRoomResources?(): Promise<void>;
  /** The page's module is the present one from now on. */
  enter?(): void;
}
