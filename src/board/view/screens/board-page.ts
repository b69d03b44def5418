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
/** The same for the last parts of a page that is there. */
const STRIP_TIMEOUT = 0.5;

/** A board that is a page of the tab bar; the bar itself would take its room. */
export abstract class BaseTabBarBoardViewController<
  V extends BaseBoardView = BaseBoardView,
> extends TabBarViewController<V> {
  override get showTabBar(): boolean {
    return false;
  }

  /** Leaves for the room, to the list of what can be built. */
  jumpToBuild(): void {
    goToBuild(this.view);
  }

  /**
   * Whoever enters a cup for the first time would see its board and orders without items, and the lane
   * behind them.
   */
  override async loadAllRoomResources(): Promise<void> {
    const { loadedView: view } = this;
    if (!view) return;
    await Promise.all([
      timers.withTimeout(
        PICTURE_TIMEOUT,
        Promise.all([loadItemPictures(view), view.loadBackgroundTheme()]),
      ),
      view.taskView && timers.withTimeout(STRIP_TIMEOUT, view.taskView.loadEverything()),
    ]);
  }

  protected override onFocus(): void {
    this.loadedView?.onShow();
  }

  override onTabBarTransiteFocus(): void {
    this.view?.onFocusEnd();
  }
}

/** A board that opens over the pages, behind the curtain. */
export abstract class BaseBoardViewController<
  V extends BaseBoardView = BaseBoardView,
> extends BaseViewController<V> {
  override showView(param: V['param'], callback?: (controller: this, ok: boolean) => void): void {
    if (this.view?.isActive()) {
      super.showView(param, callback);
      return;
    }
    this.viewManager.dropLoadingViews();
    // So that the curtain needn't wait for files.
    this.preloadView();
    const open = async () => {
      const isOpen = await this.showWithTimeout(param);
      const strip = this.view?.taskView;
      // The first time its cards come late, and would be pushed aside before the player's eyes.
      if (isOpen && strip) await timers.withTimeout(STRIP_TIMEOUT, strip.loadEverything());
      return isOpen;
    };
    void runBehindCurtain(open).then((isOpen) => callback?.(this, isOpen));
  }

  override hideView(callback?: (hidden: boolean) => void): void {
    if (!this.view?.isActive()) {
      super.hideView(callback);
      return;
    }
    this.viewManager.dropLoadingViews();
    const hide = () => new Promise<boolean>((resolve) => super.hideView(resolve));
    void runBehindCurtain(hide).then(callback);
  }

  jumpToBuild(): void {
    goToBuild(this.view);
  }
  focus(): void {
    if (this.view?.isValid()) this.view.node.active = true;
  }

  override viewDidAppear(): void {
    // The curtain would show how it leaves.
    currentTabs()?.getTabBarOutOfVision(false);
    currentTabs()?.resignTopViewController();
    if (this.view) strayTaps.notePageTurned(this.view.node);
    this.view?.onShow();
    this.view?.onFocusEnd();
    // A window over it may lead to a page, which is on the screen by now: no curtain is needed.
    this.view?.removeEventListener(EventName.TAB_BAR_VIEW_FOCUS_CHANGED);
    this.view?.addEventListener(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, () => {
      if (!this.isViewVisible) return;
      // That page has come before it, and would hide how it fades.
      if (this.view) this.view.node.siblingIndex = -1;
      super.hideView();
    });
  }

  override viewWillDisappear(): void {
    Entry.getController(StatusBarViewController)?.removePageFlights();
  }

  /** The page below takes the screen back, with the bar if it has one. */
  override viewDidDisappear(): void {
    currentTabs()?.focusTopViewController();
  }
}

export type BoardPage = BaseTabBarBoardViewController | BaseBoardViewController;

/** Nothing until the board's view has been made. */
export function findBoardPage(type: BoardType | undefined): BoardPage | undefined {
  const page = GameBoardView.findByType(type)?.delegate?.viewController;
  const isPage =
    page instanceof BaseTabBarBoardViewController || page instanceof BaseBoardViewController;
  return isPage ? page : undefined;
}

const currentTabs = () => Entry.require(TabBarManager).currentTabViewController;

/** Seconds until the room is on the screen. */
const SECONDS_TO_ROOM = 0.8;

function goToBuild(from: BaseBoardView | null): void {
  if (from) from.isLeftToBuild = true;
  // Below the kitchen it may be the room already.
  Entry.require(ViewManager).dropLoadingViews();
  // Not by the bar, which is off while a guide leads the way.
  void currentTabs()?.enter(TabStage.Room);
  boardPorts.openBuildList(SECONDS_TO_ROOM);
}

/** The pictures of all its items are in the atlas of any of them. Never fails. */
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
