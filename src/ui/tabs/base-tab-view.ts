import { EventName } from '../../core/event-name';
import { callSafely, type Point, type Rect, strayTaps } from '../../engine';
import { BaseView } from '../base-view';
import { levelAnnounced } from '../level/ports';
import { vibration } from '../settings/vibration';
import type { BaseTabViewController } from './base-tab-view-controller';
import { fadeOutSnapshotOf } from './leave-picture';
import { pageOf } from './pages';
import { TabBar } from './tab-bar';
import type { TabBarViewController } from './tab-bar-view-controller';
import type { TabStage } from './tab-stage';
import { unlockWithAnimation } from './unlock-effect';

const PREFAB = 'gameassets/-views/main/tab_view';

/**
 * The tab bar of one module (the main game or the cup), and the stack of pages that it leads to. A
 * page is only hidden when the next one is on the screen, so that the screen is never empty.
 */
export abstract class BaseTabView extends BaseView {
  declare viewController: BaseTabViewController;

  private readonly parts = this.needs({ tab_bar: TabBar });
  /** The page of each tab that was opened at least once. */
  private readonly tabViewControllers = new Map<TabStage, TabBarViewController>();
  /** The pages that were opened one above the other. The last element is on top. */
  private readonly tabViewControllerStack: TabBarViewController[] = [];
  private isTabBarVisible = true;
  /** Resolves when the current change of pages has ended. Null if there is none. */
  private transition: Promise<void> | null = null;
  /** The tab that the player has tapped during a change of pages. It opens afterwards. */
  private nextStage: TabStage | null = null;

  protected canSwitchTo(_stage: TabStage): boolean {
    return true;
  }
  /** Tabs that open something other than a page. `onCustomShowViewAt` opens it. */
  protected customShowViewTabStages(): readonly TabStage[] {
    return [];
  }
  protected onCustomShowViewAt(_stage: TabStage): boolean {
    return false;
  }

  /** All modules use the same prefab for their tab bar. */
  override get viewPrefabPath(): string {
    return PREFAB;
  }
  override viewPrefabDirectory(): string {
    return PREFAB.replace(/\/\w+$/, '');
  }

  get tabBar(): TabBar {
    return this.parts.tab_bar;
  }
  get isTransiting(): boolean {
    return this.transition !== null;
  }

  protected override onInit(): void {
    this.tabBar.connectItems();
    this.tabBar.tabBarDidSelectIndex = (_, stage) => this.openTappedTab(stage);
    this.refreshTabBarLockState();
    this.addEventListener(EventName.GUIDE_BEGIN, ({ force }: { force?: boolean } = {}) => {
      if (force) this.tabBar.disable();
    });
    this.addEventListener(EventName.GUIDE_END, () => {
      this.tabBar.enable();
      this.refreshTabBarLockState();
    });
    // The event `UP_LEVEL` would be too early: the lock would burst behind the window that
    // announces the level.
    this.scope.add(levelAnnounced, () => this.unlockReachedTabs());
  }

  protected override onOpen(): void {
    // The tab bar belongs below the counters and all buttons in the same layer.
    this.viewController.viewManager.resetViewLayer(this.viewController, 0);
    if (!this.topViewController()) void this.showCurrentTabViewController();
  }

  // ---- pages ----

  /**
   * Opens the page of a tab. Returns false if the request was refused, for example because the tab
   * is locked or another page is just opening.
   */
  showViewController(stage: TabStage, param?: unknown, animating = true): boolean {
    const item = this.tabBar.barItemAtIndex(stage);
    if (stage !== this.currentTabBarStage())
      this.viewController.viewManager.cancelTouchesAndPendingUi();
    if (!item || this.isTransiting) return false;
    if (item.isLocked) {
      this.viewController.showCustomTips(stage);
      return false;
    }
    if (!this.canSwitchTo(stage)) return false;
    if (this.customShowViewTabStages().includes(stage)) return this.onCustomShowViewAt(stage);
    // The phone vibrates only if the player leaves a visible page. When the game starts, or behind
    // the curtain, no page is visible.
    if (this.topViewController()?.isViewVisible) vibration.play();
    const page = pageOf(this.viewController.module, stage);
    if (page) {
      page.tabViewController = this.viewController;
      this.tabViewControllers.set(stage, page);
      this.tabBar.setCurrentSelectedIndex(stage, animating);
      this.startTransition(page, param, animating);
    } else {
      this.viewController.showCustomTips(stage);
    }
    return true;
  }

  topViewController(): TabBarViewController | undefined {
    return this.tabViewControllerStack.at(-1);
  }
  /** Lets the player use the top page again, after a view that covered it has closed. */
  focusTopViewController(): void {
    const top = this.topViewController();
    if (!top) return;
    this.focusOpenPage(top);
    notifyArrival(top);
  }
  /** Hides the top page, for example while another view covers it. The page stays on the stack. */
  resignTopViewController(): void {
    this.topViewController()?.resign();
  }

  /**
   * Shows the page of `stage`. Without `stage`, shows the page that was on top, or the module's
   * first page.
   */
  async showCurrentTabViewController(stage?: TabStage): Promise<void> {
    await this.transition;
    if (!this.isValid()) return;
    const top = this.topViewController();
    const isElsewhere = stage !== undefined && stage !== this.currentTabBarStage();
    if (!top || isElsewhere) {
      const isTurned = top?.isViewVisible ?? false;
      this.showViewController(stage ?? this.viewController.defaultTabStage, undefined, isTurned);
      await this.transition;
    } else if ((await this.showPage(top, undefined)) && this.isValid()) {
      this.onTabBarViewControllerFocus(top, false);
      top.onTabBarTransiteFocus();
    }
  }

  hideAllTabViewControllers(): void {
    for (const page of this.tabViewControllers.values()) page.hideView();
    this.resignTopViewController();
  }

  /** Called when the player can use the page: focuses the page and marks its tab. */
  onTabBarViewControllerFocus(page: TabBarViewController, animating = true): void {
    this.focusOpenPage(page, animating);
    this.eventManager.dispatchEvent(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, page.viewName);
    this.selectItemOf(page, animating);
  }

  private focusOpenPage(page: TabBarViewController, animating = true): void {
    if (page.view) strayTaps.notePageTurned(page.view.node);
    if (!page.isFocused) callSafely(`Focus of ${page.viewName}`, () => page.focus(animating));
  }

  private startTransition(to: TabBarViewController, param: unknown, animating: boolean): void {
    this.transition = this.switchPage(to, param, animating).then(() => {
      this.transition = null;
      const { nextStage } = this;
      this.nextStage = null;
      if (nextStage !== null && nextStage !== this.currentTabBarStage())
        this.tabBar.requestSelection(nextStage);
    });
  }

  /**
   * Switches to another page. If that page can't open or loads too slowly, the current page stays.
   * The player has already been told why.
   */
  private async switchPage(
    to: TabBarViewController,
    param: unknown,
    animating: boolean,
  ): Promise<void> {
    const top = this.topViewController();
    const isShown = await (top ? to.showWithTimeout(param) : this.showPage(to, param));
    // The game may have ended while the page was loading.
    if (!this.isValid()) return;
    if (!isShown) {
      if (top) this.selectItemOf(top, animating);
      return;
    }
    if (animating && top !== to && top?.view) fadeOutSnapshotOf(top.view.node);
    const stack = this.tabViewControllerStack;
    const place = stack.indexOf(to);
    for (const page of place < 0 ? stack : stack.splice(place + 1)) {
      if (page.isViewVisible) page.hideView();
      if (page.isFocused) callSafely(`Leaving ${page.viewName}`, () => page.resign());
    }
    if (place < 0) stack.push(to);
    this.onTabBarViewControllerFocus(to, animating);
    notifyArrival(to);
  }

  private showPage(page: TabBarViewController, param: unknown): Promise<boolean> {
    return new Promise((resolve) => this.viewController.viewManager.showView(page, param, resolve));
  }

  /**
   * Opens the page of a tapped tab. If another page is still opening, the tapped one opens after
   * it.
   */
  private openTappedTab(tab: TabStage): void {
    if (!this.showViewController(tab) && this.transition) this.nextStage = tab;
  }

  // ---- the bar ----

  currentTabBarStage(): TabStage {
    return this.tabBar.currentSelectedIndex;
  }

  hideTabBar(animating = true): void {
    if (this.isTabBarVisible) this.tabBar.slideOut(animating);
    this.isTabBarVisible = false;
  }
  showTabBar(): void {
    if (!this.isTabBarVisible) this.tabBar.slideIn();
    this.isTabBarVisible = true;
  }

  /** Returns the position of the tab's icon. Rewards that belong to this page fly there. */
  getTabBarItemIconWorldPosition(stage: TabStage): Point | undefined {
    return this.tabBar.barItemAtIndex(stage)?.node.find('icon')?.worldPosition;
  }
  getTabBarItemWorldRect(stage: TabStage): Rect | undefined {
    return this.tabBar.barItemAtIndex(stage)?.node.worldBounds;
  }
  playTabBarItemHeartbeatAtIndex(stage: TabStage): void {
    this.tabBar.barItemAtIndex(stage)?.playHeartbeat();
  }
  startCountDownTimer(stage: TabStage, seconds: number): void {
    this.tabBar.barItemAtIndex(stage)?.startCountDownTimer(seconds);
  }

  private selectItemOf(page: TabBarViewController, animated: boolean): void {
    for (const [stage, shown] of this.tabViewControllers) {
      if (shown === page) this.tabBar.setCurrentSelectedIndex(stage, animated);
    }
  }

  // ---- locks ----

  refreshTabBarLockState(): void {
    for (const { stage, level, isOpen } of this.viewController.locks) {
      if (isOpen) this.tabBar.unlockItemAtIndex(stage);
      else this.tabBar.lockUpItemAtIndex(stage, level);
    }
  }

  /** Plays the animation that unlocks a tab. Resolves even if the animation can't be shown. */
  async playTabBarItemUnlockAnimationAtIndex(stage: TabStage): Promise<void> {
    const item = this.tabBar.barItemAtIndex(stage);
    if (item) await unlockWithAnimation(item);
  }

  protected unlockReachedTabs(): void {
    for (const { stage, isOpen } of this.viewController.locks) {
      if (!isOpen || !this.tabBar.barItemAtIndex(stage)?.isLocked) continue;
      void this.playTabBarItemUnlockAnimationAtIndex(stage);
    }
  }
}

const notifyArrival = (page: TabBarViewController): void =>
  void callSafely(`Arrival at ${page.viewName}`, () => page.onTabBarTransiteFocus());
