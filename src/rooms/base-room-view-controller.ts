import { AudioManager } from '../core/audio-manager';
import { Entry } from '../core/entry';
import { Logger } from '../core/logger';
import { type Point, timers } from '../engine';
import { SDKManager } from '../platform/sdk-manager';
import { playSoundIfPageUncovered } from '../ui';
import { MainViewController } from '../ui/main/main-view-controller';
import { vibration } from '../ui/settings/vibration';
import { TabBarViewController } from '../ui/tabs/tab-bar-view-controller';
import type { BaseRoomView } from './base-room-view';
import { BuildFlow } from './build-flow';
import { flyItemToBoardTab, flyStars, holdBackExperience } from './flights';
import type { CurrentRoom, Purchase } from './model/current-room';
import { RoomResourceLoader } from './model/room-resource-loader';
import { RoomLoading } from './room-loading';
import { hideButtonsAndTabBar } from './screen-space';

/**
 * Seconds after which building continues even if an animation hasn't ended. Otherwise, a stuck
 * animation would block the game.
 */
const STEP_TIMEOUT = 4;
/**
 * Longest time in seconds that building waits for an object whose pictures are still loading. After
 * that, building continues, and the object appears later.
 */
const LATE_OBJECT_TIMEOUT = 0.5;

export type ShowPayment = (purchase: Purchase) => Promise<void>;

/** A page that shows the player's room and lets the player build in it. */
export abstract class BaseRoomViewController<
  V extends BaseRoomView = BaseRoomView,
> extends TabBarViewController<V> {
  abstract readonly room: CurrentRoom;

  protected readonly flow = new BuildFlow(() => {
    const isFinished = this.loadedView && this.room.isRoomObjectAllBuilt;
    return isFinished ? () => this.onRoomComplete() : null;
  });
  /**
   * The furniture of a room doesn't load before this promise has resolved. It must never reject.
   * When a new player starts, the board loads first, because the first lesson leads there.
   */
  furniturePrecondition: Promise<unknown> = Promise.resolve();
  private loading: RoomLoading | null = null;

  protected abstract onRoomComplete(): Promise<unknown>;
  /**
   * Leaves a finished room: starts the way to the next room, or the ending. Returns false if the
   * room isn't finished or nothing follows it.
   */
  abstract leaveFinishedRoom(): boolean;

  get roomId(): string {
    return this.room.roomId;
  }

  /**
   * Whether the player is still watching new objects, new levels or the celebration of a finished
   * room. Until this is over, nothing else may open without a tap.
   */
  get isInRoomBuildProgress(): boolean {
    return this.flow.isRunning;
  }

  // ---- the room on the screen ----

  /** Whether the current room is on the page. Its furniture may still be loading. */
  get isRoomShown(): boolean {
    return this.loadedView?.getRoom()?.roomId === this.roomId;
  }

  /**
   * Shows the current room, if the page doesn't show it yet. Resolves when all its furniture is
   * there, however long that takes.
   */
  async showCurrentRoom(): Promise<void> {
    this.switchToCurrentRoom();
    await this.loading?.untilFurnished;
  }

  /**
   * Like `showCurrentRoom`, but resolves after a few seconds at most, because players shouldn't
   * wait for furniture.
   */
  override async loadAllRoomResources(): Promise<void> {
    this.switchToCurrentRoom();
    await this.loading?.untilUsableOrTimeout();
  }

  destroyRoom(): void {
    this.loading?.unloadRoom();
    this.loading = null;
  }

  private switchToCurrentRoom(): void {
    const { loadedView: view, roomId } = this;
    if (!view || this.loading?.loader.roomId === roomId) return;
    this.destroyRoom();
    const loader = RoomResourceLoader.roomLoaderWithId(roomId);
    this.loading = new RoomLoading(view, loader, this.furniturePrecondition);
  }

  protected override onFocus(): void {
    Entry.require(MainViewController).showView();
    // A festival with its own music may have begun or ended while the app was open.
    Entry.require(AudioManager).playMusicOfPlace();
  }

  protected override onResign(): void {
    Entry.require(MainViewController).hideView();
  }

  // ---- building: the player's record changes at once, and the screen shows the change afterwards
  // ----

  /**
   * Buys an object by its price tag in the room. The stars fly to `tagPosition`. Returns whether it
   * was bought.
   */
  buyByShortcut(objectId: string, tagPosition: Point): Promise<boolean> {
    return this.runUnlockObjectProcess(objectId, async ({ object, rewardItemId }) => {
      await flyStars(this.room.buildStar, object.unlockMagicnum, tagPosition);
      void flyItemToBoardTab(rewardItemId, tagPosition);
    });
  }

  /**
   * Buys an object if it is the next one of its line and the player has enough stars. Then
   * `showPayment` plays, and the object appears in the room. Returns whether it was bought, as soon
   * as it has appeared and the windows for new levels are closed. Doesn't wait for the celebration
   * of a finished room.
   */
  async runUnlockObjectProcess(objectId: string, showPayment: ShowPayment): Promise<boolean> {
    const purchase = this.room.unlockRoomObject(objectId);
    if (!purchase) {
      Logger.warn(`数据端解锁部件校验失败: ${objectId}`);
      return false;
    }
    vibration.play();
    SDKManager.Analytics.trackEvent('building_level')
      .parameter('level_id', Number(objectId))
      .flush();
    this.viewManager.cancelTouchesAndPendingUi();
    await this.flow.showNewLevelsAfter(this.showPurchase(purchase, showPayment));
    return true;
  }

  /** Shows the payment, the new object in the room, and the experience that it gives. */
  private async showPurchase(purchase: Purchase, showPayment: ShowPayment): Promise<void> {
    const { id, xpreward } = purchase.object;
    const releaseExperience = holdBackExperience(xpreward);
    try {
      this.loadedView?.hideShortcutButton(id);
      const main = Entry.require(MainViewController);
      if (!this.room.isRoomObjectAllBuilt) main.hideGiftPackLayer(true);
      // The tab bar must stay if an item will fly to it. The celebration hides it later.
      else if (purchase.rewardItemId) main.hideUI(true);
      else hideButtonsAndTabBar();
      await timers.withTimeout(STEP_TIMEOUT, showPayment(purchase));
      const page = this.loadedView;
      const room = page?.getRoom();
      if (page && room) {
        const longest = room.isObjectLoaded(id) ? STEP_TIMEOUT : LATE_OBJECT_TIMEOUT;
        const playSound = (path: string) => playSoundIfPageUncovered(page, path);
        await timers.withTimeout(longest, room.playBuildAnimationWithId(id, playSound));
      }
    } catch (error) {
      Logger.error('副作用函数执行失败.', error);
    }
    const { loadedView: view } = this;
    const isSeen = view?.node.activeInHierarchy;
    releaseExperience(isSeen ? view.getRoomObjectAnchorPosition(id) : null);
    view?.showShortcutButton(id);
  }
}
