import { AudioManager } from '../core/audio-manager';
import { AudioPath } from '../core/audio-path';
import { Entry } from '../core/entry';
import { Logger } from '../core/logger';
import { type Point, timers, uiSound } from '../engine';
import { SDKManager } from '../platform/sdk-manager';
import { playPageSound } from '../ui';
import { MainViewController } from '../ui/main/main-view-controller';
import { TabBarViewController } from '../ui/tabs/tab-bar-view-controller';
import type { BaseRoomView } from './base-room-view';
import { BuildFlow } from './build-flow';
import { flyReward, flyStars, holdBackExperience } from './flights';
import type { CurrentRoom, Purchase } from './model/current-room';
import { RoomResourceLoader } from './model/room-resource-loader';
import { RoomDelivery } from './room-delivery';
import { hideButtons } from './screen-space';

/** Seconds that a step of building is waited for at most: no motion can hold up the game. */
const STEP_TIMEOUT = 4;
/** The same for an object whose pictures are still on their way. */
const LATE_OBJECT_TIMEOUT = 0.5;

export type ShowPayment = (purchase: Purchase) => Promise<void>;

/** The page of a room, and all building in it. */
export abstract class BaseRoomViewController<
  V extends BaseRoomView = BaseRoomView,
> extends TabBarViewController<V> {
  abstract readonly room: CurrentRoom;

  protected readonly flow = new BuildFlow(() => {
    const isFinished = this.loadedView && this.room.isRoomObjectAllBuilt;
    return isFinished ? () => this.onRoomComplete() : null;
  });
  /** What the player needs before the furniture of the next room that is loaded. Never fails. */
  furniturePrecondition: Promise<unknown> = Promise.resolve();
  private delivery: RoomDelivery | null = null;

  protected abstract onRoomComplete(): Promise<unknown>;
  /** In a finished room: begins what comes after it, and returns true. */
  abstract leaveFinishedRoom(): boolean;

  get roomId(): string {
    return this.room.roomId;
  }

  /** While it is so, nothing may come up by itself. */
  get isInRoomBuildProgress(): boolean {
    return this.flow.isRunning;
  }

  // ---- the room on the screen ----

  /** Whether the present room stands on the page; its furniture may still be on the way. */
  get isRoomShown(): boolean {
    return this.loadedView?.getRoom()?.roomId === this.roomId;
  }

  /**
   * Loads the present room and all in it for as long as the page is there. Settles when everything
   * stands, however long that takes.
   */
  async showWholeRoom(): Promise<void> {
    await this.startDelivery()?.untilFurnished;
  }

  /** The same for players, who wait for no furniture: settles after a short while at most. */
  override async loadAllRoomResources(): Promise<void> {
    await this.startDelivery()?.untilUsable();
  }

  destroyRoom(): void {
    this.delivery?.removeRoom();
    this.delivery = null;
  }

  private startDelivery(): RoomDelivery | null {
    const { loadedView: view, roomId } = this;
    if (!view || this.delivery?.loader.roomId === roomId) return this.delivery;
    this.destroyRoom();
    const loader = RoomResourceLoader.roomLoaderWithId(roomId);
    this.delivery = new RoomDelivery(view, loader, this.furniturePrecondition);
    return this.delivery;
  }

  protected override onFocus(): void {
    Entry.require(MainViewController).showView();
    // A festival may have begun or ended while the app was open.
    Entry.require(AudioManager).playMusicOfPlace();
  }

  protected override onResign(): void {
    Entry.require(MainViewController).hideView();
  }

  // ---- building: the record changes at once, all else is only seen ----

  /** From the shortcut button at `from`. */
  buildByShortcut(objectId: string, from: Point): Promise<boolean> {
    return this.runUnlockObjectProcess(objectId, async ({ object, rewardItemId }) => {
      void flyReward(rewardItemId, from);
      await flyStars(this.room.buildStar, object.unlockMagicnum, from);
    });
  }

  /**
   * Buys an object at once, if it is the next one and can be paid. `showPayment` plays, then the
   * object comes into the room. Returns whether it was bought, when it stands and the level windows
   * are closed; what follows on a finished room is not waited for.
   */
  async runUnlockObjectProcess(objectId: string, showPayment: ShowPayment): Promise<boolean> {
    const purchase = this.room.unlockRoomObject(objectId);
    if (!purchase) {
      Logger.warn(`数据端解锁部件校验失败: ${objectId}`);
      return false;
    }
    this.viewManager.dropLate();
    await this.flow.addArrival(this.showBuiltObject(purchase, showPayment));
    return true;
  }

  private async showBuiltObject(purchase: Purchase, showPayment: ShowPayment): Promise<void> {
    const { id, xpreward } = purchase.object;
    const releaseExperience = holdBackExperience(xpreward);
    try {
      this.loadedView?.hideShortcutButton(id);
      if (this.room.isRoomObjectAllBuilt) hideButtons();
      else Entry.require(MainViewController).hideGiftPackLayer(true);
      SDKManager.Analytics.trackEvent('building_level').parameter('level_id', Number(id)).flush();
      uiSound.play(AudioPath.ITEM_BUILD_LOOP);
      await timers.atMost(STEP_TIMEOUT, showPayment(purchase));
      const page = this.loadedView;
      const room = page?.getRoom();
      if (page && room) {
        const longest = room.isObjectLoaded(id) ? STEP_TIMEOUT : LATE_OBJECT_TIMEOUT;
        const cheer = () => playPageSound(page, AudioPath.SFX_BUILD);
        await timers.atMost(longest, room.playBuildAnimationWithId(id, cheer));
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
