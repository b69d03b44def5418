import { SummerItemModel } from '../../config/models';
import { Entry } from '../../core/entry';
import { GameUtils } from '../../core/game-utils';
import { tip } from '../../core/tips-manager';
import { distance, type Node, type Point, registered, stage } from '../../engine';
import { BaseViewController } from '../base-view-controller';
import { StatusBarViewController } from '../status/status-bar-view-controller';
import type { BaseTabViewController } from '../tabs/base-tab-view-controller';
import { TabBarManager } from '../tabs/tab-bar-manager';
import { TabStage } from '../tabs/tab-stage';
import type { MainView } from './main-view';
import { mainPorts } from './ports';

/** Speed at which an item flies to the board, in design units per second. */
const FLIGHT_SPEED = 750;

/**
 * Controls the buttons that lie over the room. Other code hides them when it needs the space, and
 * looks up their positions.
 */
@registered('MainViewController')
export class MainViewController extends BaseViewController<MainView> {
  isRecording = false;

  showUI(animating = false): void {
    this.loadedView?.showUI(animating);
  }
  hideUI(animating = false): void {
    this.loadedView?.hideUI(animating);
  }
  hideGiftPackLayer(animating = false): void {
    this.loadedView?.hideGiftPackLayer(animating);
  }
  updateBuildButton(): void {
    this.loadedView?.updateBuildButton();
  }
  /**
   * Brings an entrance button into view, so that a guide can point at it. Returns null if it can't
   * be shown.
   */
  revealEntrance(id: number): Node | null {
    return this.loadedView?.giftPackLayer?.revealEntrance(id) ?? null;
  }
  /** Removes the mask that blocks all touches until the guide for new players begins. */
  hideWorldMask(): void {
    this.loadedView?.hideWorldMask();
  }

  // ---- the drawer ----

  get isDrawerOpen(): boolean {
    return this.loadedView?.drawer.isOpen ?? false;
  }

  openDrawer(): void {
    this.loadedView?.drawer.showView();
  }

  // ---- the tab that leads to the board ----

  /**
   * Lets an item fly to the tab of the board on which it then waits. Resolves when the item has
   * landed, or when the player has turned the page.
   */
  async playGetMergeItemAnimation(itemId: string, worldPoint?: Point): Promise<void> {
    const from = worldPoint ?? stage.middle;
    const to = () => this.boardEntryWorldPosition(itemId);
    const seconds = GameUtils.clamp(distance(from, to()) / FLIGHT_SPEED, 0.33, 0.66);
    const status = Entry.require(StatusBarViewController);
    await status.flyItemAndReportArrival({ itemId, from, to, seconds });
  }

  boardEntryWorldPosition(itemId: string): Point {
    return this.tabs?.getTabBarItemIconWorldPosition(tabFor(itemId)) ?? { x: 0, y: 0 };
  }
  /**
   * Lets a tab pulse to show the player the way to the board. With `arrivedItemId`, it is the tab
   * that leads to this item's board, because the item has just arrived there.
   */
  playBoardEntryHeartbeatAnimation(arrivedItemId?: string): void {
    this.tabs?.playTabBarItemHeartbeatAtIndex(tabFor(arrivedItemId));
  }

  private get tabs(): BaseTabViewController | undefined {
    // The manager may be gone: when the game ends, all flying items land at once and still ask for
    // the tabs.
    return Entry.getManager(TabBarManager)?.currentTabViewController;
  }

  // ---- recording ----

  startRecord(): void {
    this.isRecording = true;
    mainPorts.recorder?.start();
  }

  /** Stops the recording, and offers to share it if it is long enough. A tip shows the result. */
  async stopRecord(): Promise<void> {
    const { recorder } = mainPorts;
    this.isRecording = false;
    if (!recorder) return;
    const isUsable = await recorder.stopAndCheckLength();
    if (!isUsable) tip(isUsable === null ? 'record_failed' : 'record_too_short');
    else tip((await recorder.share()) ? 'record_shared' : 'record_not_shared');
  }
}

/**
 * Returns the tab that leads to the item's board. This is the board's own tab, or the cup tab if
 * the item belongs to the other module.
 */
function tabFor(itemId?: string): TabStage {
  const isOfCup = SummerItemModel.getModelById(itemId ?? '') !== undefined;
  const isElsewhere =
    itemId !== undefined && isOfCup !== Entry.require(TabBarManager).isInCupModule;
  return isElsewhere ? TabStage.Cup : TabStage.Board;
}
