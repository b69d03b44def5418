import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { strayTaps, timers } from '../../../engine';
import { BaseViewController, ViewManager } from '../../../ui';
import { closeCurtain, openCurtain } from '../../../ui/curtain/curtain';
import { StatusBarViewController } from '../../../ui/status/status-bar-view-controller';
import { TabBarManager } from '../../../ui/tabs/tab-bar-manager';
import { TabBarViewController } from '../../../ui/tabs/tab-bar-view-controller';
import { TabStage } from '../../../ui/tabs/tab-stage';
import type { BoardType } from '../../model/game-board-define';
import { loadItemSprite } from '../../model/item-sprites';
import { GameBoardView } from '../game-board-view';
import { boardPorts } from '../ports';
import type { BaseBoardView } from './base-board-view';

/** Seconds for which the curtain waits for the pictures of a board and its items. */
const PICTURE_TIMEOUT = 3;
/** Seconds for which the curtain waits for the order cards of a page that is otherwise complete. */
const STRIP_TIMEOUT = 0.5;

/**
 * Controller of a board that is a page of the tab bar. The tab bar is hidden while the board is
 * open, because the board needs its space.
 */
export abstract class BaseTabBarBoardViewController<
  V extends BaseBoardView = BaseBoardView,
> extends TabBarViewController<V> {
  override get showTabBar(): boolean {
    return false;
  }

  /** Leaves the board for the room, and opens the list of what can be built. */
  jumpToBuild(): void {
    goToBuild(this.view);
  }

  /**
   * Loads the pictures of the items and the background. Otherwise, a player who enters a cup for
   * the first time would see a board without items in front of the default background.
   */
  override async loadAllRoomResources(): Promise<void> {
    const { loadedView: view } = this;
    if (!view) return;
    await Promise.all([
      timers.withTimeout(
        PICTURE_TIMEOUT,
        Promise.all([loadItemPictures(view), view.loadBackgroundTheme()]),
      ),
      view.taskView && timers.withTimeout(STRIP_TIMEOUT, view.taskView.loadEntrancesAndRefresh()),
    ]);
  }

  protected override onFocus(): void {
    this.loadedView?.onShow();
  }

  override onTabBarTransiteFocus(): void {
    this.view?.onFocusEnd();
  }
}

/** Controller of a board that opens above the pages of the tab bar. A curtain hides the change. */
export abstract class BaseBoardViewController<
  V extends BaseBoardView = BaseBoardView,
> extends BaseViewController<V> {
  override showView(param: V['param'], callback?: (controller: this, ok: boolean) => void): void {
    if (this.view?.isActive()) {
      super.showView(param, callback);
      return;
    }
    this.viewManager.cancelTouchesAndPendingUi();
    // Loading begins now, so that the curtain is closed for a shorter time.
    this.preloadView();
    const open = async () => {
      const isOpen = await this.showWithTimeout(param);
      const strip = this.view?.taskView;
      // When the board opens for the first time, its order cards are still loading. Without this
      // wait, the player would see them being rearranged.
      if (isOpen && strip) await timers.withTimeout(STRIP_TIMEOUT, strip.loadEntrancesAndRefresh());
      return isOpen;
    };
    void runBehindCurtain(open).then((isOpen) => callback?.(this, isOpen));
  }

  override hideView(callback?: (hidden: boolean) => void): void {
    if (!this.view?.isActive()) {
      super.hideView(callback);
      return;
    }
    this.viewManager.cancelTouchesAndPendingUi();
    const hide = () => new Promise<boolean>((resolve) => super.hideView(resolve));
    void runBehindCurtain(hide).then(callback);
  }

  /** Leaves the board for the room, and opens the list of what can be built. */
  jumpToBuild(): void {
    goToBuild(this.view);
  }
  /** Shows this board again after another one has covered it. Its node is inactive until then. */
  focus(): void {
    if (this.view?.isValid()) this.view.node.active = true;
  }

  override viewDidAppear(): void {
    // Remove the tab bar without an animation. Otherwise the opening curtain would reveal the end
    // of that animation.
    currentTabs()?.getTabBarOutOfVision(false);
    currentTabs()?.resignTopViewController();
    if (this.view) strayTaps.notePageTurned(this.view.node);
    this.view?.onShow();
    this.view?.onFocusEnd();
    // If a window above this board leads to a page of the tab bar, that page is already visible
    // when this event arrives. So this board closes without a curtain.
    this.view?.removeEventListener(EventName.TAB_BAR_VIEW_FOCUS_CHANGED);
    this.view?.addEventListener(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, () => {
      if (!this.isViewVisible) return;
      // The new page is in front of this board and would hide its fading, so the board moves to the
      // front.
      if (this.view) this.view.node.siblingIndex = -1;
      super.hideView();
    });
  }

  override viewWillDisappear(): void {
    Entry.getController(StatusBarViewController)?.removePageFlights();
  }

  /**
   * Called when this board has closed. Makes the page below active again, which brings back the tab
   * bar if that page has one.
   */
  override viewDidDisappear(): void {
    currentTabs()?.focusTopViewController();
  }
}

export type BoardPage = BaseTabBarBoardViewController | BaseBoardViewController;

/** Returns the controller of a board's page, or nothing if the page hasn't been created yet. */
export function findBoardPage(type: BoardType | undefined): BoardPage | undefined {
  const page = GameBoardView.findByType(type)?.delegate?.viewController;
  const isPage =
    page instanceof BaseTabBarBoardViewController || page instanceof BaseBoardViewController;
  return isPage ? page : undefined;
}

const currentTabs = () => Entry.require(TabBarManager).currentTabViewController;

/** Seconds until the room is visible after the player has left the board. */
const SECONDS_TO_ROOM = 0.8;

function goToBuild(from: BaseBoardView | null): void {
  if (from) from.isLeavingToBuild = true;
  // Drops windows that are still loading, so that they don't open over the room. Changing the page
  // would drop them as well, but below the chef board, the current page may already be the room.
  Entry.require(ViewManager).cancelTouchesAndPendingUi();
  // The page isn't changed through the tab bar, because the bar is disabled while a guide runs.
  void currentTabs()?.enter(TabStage.Room);
  boardPorts.openBuildList(SECONDS_TO_ROOM);
}

/**
 * Loads the atlas with the pictures of all items of the board. Each item leads to the same atlas,
 * so the first one is enough. Never rejects.
 */
async function loadItemPictures({ boardData }: BaseBoardView): Promise<void> {
  const item = boardData.gameBoard.boardGrids.find((grid) => grid.item)?.item;
  if (item) await loadItemSprite(item.itemId).catch(() => {});
}

async function runBehindCurtain(change: () => Promise<boolean>): Promise<boolean> {
  await closeCurtain('quick');
  const hasChanged = await change();
  await openCurtain('quick');
  return hasChanged;
}
