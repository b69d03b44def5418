import { Entry } from '../../core/entry';
import type { AnyView } from '../base-view';
import { BaseViewController } from '../base-view-controller';
import { StatusBarViewController } from '../status/status-bar-view-controller';
import type { BaseTabViewController } from './base-tab-view-controller';

/** Base class for the controllers of the pages that the tab bar leads to. */
export abstract class TabBarViewController<
  V extends AnyView = AnyView,
> extends BaseViewController<V> {
  /**
   * Controller of the tab bar that leads to this page. Set when the page is shown for the first
   * time.
   */
  tabViewController: BaseTabViewController | null = null;
  isFocused = false;

  /** Whether the tab bar stays visible while this page is on top. */
  get showTabBar(): boolean {
    return true;
  }

  /**
   * Called when the player can use this page: shows the page, and shows or hides the tab bar.
   * Behind the curtain, `animating` must be false, because the rising curtain would reveal the
   * moving tab bar.
   */
  focus(animating = true): void {
    this.isFocused = true;
    if (this.showTabBar) this.tabViewController?.bringTabBarToVision();
    else this.tabViewController?.getTabBarOutOfVision(animating);
    if (this.loadedView) this.loadedView.node.active = true;
    this.onFocus();
  }

  /** Called when the player leaves this page: hides it, and removes icons that still fly to it. */
  resign(): void {
    this.isFocused = false;
    if (this.loadedView) this.loadedView.node.active = false;
    Entry.getController(StatusBarViewController)?.removePageFlights();
    this.onResign();
  }

  protected onFocus(): void {}
  protected onResign(): void {}

  /** Called when the transition to this page has ended. */
  onTabBarTransiteFocus(): void {}

  /**
   * Loads everything that the page shows. Never rejects, and resolves after a short time even if
   * something is missing.
   */
  loadAllRoomResources?(): Promise<void>;
  /** Called when the page's module has become the current one. */
  enter?(): void;
}
