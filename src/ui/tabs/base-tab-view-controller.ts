import { tunables } from '../../config/tunables';
import { Entry } from '../../core/entry';
import type { Point } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { BaseViewController } from '../base-view-controller';
import type { BaseTabView } from './base-tab-view';
import type { TabModule } from './pages';
import { PlaceholderViewController } from './placeholder-view-controller';
import { tabPorts } from './ports';
import { TabBarManager } from './tab-bar-manager';
import type { TabBarViewController } from './tab-bar-view-controller';
import { TabStage } from './tab-stage';

/** The tabs that only open at a certain level. All others are open from the start. */
const levels = [
  { stage: TabStage.Cup, opensAt: 'cupLevel' },
  { stage: TabStage.Card, opensAt: 'cardLevel' },
  { stage: TabStage.Rank, opensAt: 'eventLevel' },
] as const;

/**
 * Controls the tab bar of one module (the main game or the cup), and the pages that it leads to.
 */
export abstract class BaseTabViewController<
  V extends BaseTabView = BaseTabView,
> extends BaseViewController<V> {
  /** The page that opens if no other one is requested. */
  defaultTabStage = TabStage.Room;

  abstract readonly module: TabModule;

  protected override onInit(): void {
    Entry.require(TabBarManager).registerTabViewController(this.module, this);
  }

  /**
   * Shows the tab bar and the page of `stage`. Without `stage`, this is the page that was on top,
   * or the first one.
   */
  async enter(stage?: TabStage): Promise<void> {
    const shown = await new Promise<boolean>((resolve) =>
      this.showView(undefined, (_, ok) => resolve(ok)),
    );
    if (shown) await this.loadedView?.showCurrentTabViewController(stage);
  }

  exit(): void {
    this.loadedView?.hideAllTabViewControllers();
    this.hideView();
  }

  // ---- pages ----

  get topViewController(): TabBarViewController | undefined {
    return this.loadedView?.topViewController();
  }
  /** The selected tab, or the default one before the tab bar has loaded. */
  get currentTabBarStage(): TabStage {
    return this.loadedView?.currentTabBarStage() ?? this.defaultTabStage;
  }
  isInTabBarStage(stage: TabStage): boolean {
    return this.currentTabBarStage === stage;
  }
  showViewController(stage: TabStage): boolean {
    return this.loadedView?.showViewController(stage) ?? false;
  }
  /** Lets the player use the top page again, after a view that covered it has closed. */
  focusTopViewController(): void {
    this.loadedView?.focusTopViewController();
  }
  /** Hides the top page, for example while another view covers it. */
  resignTopViewController(): void {
    this.loadedView?.resignTopViewController();
  }

  // ---- the bar ----

  getTabBarOutOfVision(animating = true): void {
    this.loadedView?.hideTabBar(animating);
  }
  /** Shows the tab bar, unless the page on top has none. */
  bringTabBarToVision(): void {
    if (this.topViewController?.showTabBar ?? true) this.loadedView?.showTabBar();
  }
  getTabBarItemIconWorldPosition(stage: TabStage): Point | undefined {
    return this.loadedView?.getTabBarItemIconWorldPosition(stage);
  }
  playTabBarItemHeartbeatAtIndex(stage: TabStage): void {
    this.loadedView?.playTabBarItemHeartbeatAtIndex(stage);
  }

  // ---- locks ----

  get locks(): readonly { stage: TabStage; level: number; isOpen: boolean }[] {
    const { level: reached } = PlayerManager.instance.userData.playerData;
    return levels.map(({ stage, opensAt }) => {
      const level = tunables[opensAt];
      return { stage, level, isOpen: reached >= level };
    });
  }
  get isCupTabUnlocked(): boolean {
    return this.isUnlocked(TabStage.Cup);
  }
  get isCardTabUnlocked(): boolean {
    return this.isUnlocked(TabStage.Card);
  }
  get isRankTabUnlocked(): boolean {
    return this.isUnlocked(TabStage.Rank);
  }

  unlockBarItemAtIndex(stage: TabStage): void {
    this.loadedView?.tabBar.unlockItemAtIndex(stage);
  }

  /** Shows what the player will find behind a tab that isn't open yet. */
  showCustomTips(stage: TabStage): void {
    const level = this.locks.find((lock) => lock.stage === stage)?.level ?? 0;
    Entry.require(PlaceholderViewController).showView({ stage, level });
  }

  /**
   * Lets the lock of the tab burst, then starts the guide that leads the player to this tab.
   * `checker` names the rule that decides when that guide may run. Returns whether the guide will
   * start: the tab must be unlocked, and it must be time for the guide.
   */
  tryExecuteTabUnlockGuide(stage: TabStage, checker: string): boolean {
    const { loadedView: view } = this;
    if (!view || !this.isUnlocked(stage) || !tabPorts.isGuideDue(checker)) return false;
    void view.playTabBarItemUnlockAnimationAtIndex(stage).then(() => tabPorts.startGuide(checker));
    return true;
  }

  private isUnlocked(stage: TabStage): boolean {
    return this.locks.every((lock) => lock.stage !== stage || lock.isOpen);
  }
}
