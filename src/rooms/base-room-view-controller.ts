import { AudioManager } from '../core/audio-manager';
import { AudioPath } from '../core/audio-path';
import { Entry } from '../core/entry';
import { Logger } from '../core/logger';
import { type Point, timers } from '../engine';
import { SDKManager } from '../platform/sdk-manager';
import { StatusBarViewController } from '../ui/status/status-bar-view-controller';
import { TabBarViewController } from '../ui/tabs/tab-bar-view-controller';
import type { BaseRoomView } from './base-room-view';
import { atMost, flyReward, flyStars, holdExperience } from './flights';
import type { CurrentRoom, Purchase } from './model/current-room';
import { RoomResourceLoader } from './model/room-resource-loader';
import { roomPorts } from './ports';
import type { Room } from './room';
import { cleanGameUI, resetGameUI } from './screen-space';

/** Seconds. The longest that a thing takes to appear, and the pause before something new comes up. */
const LONGEST_BUILD = 6;
const PAUSE = 0.5;
/** Until a room that could not be loaded is asked for again. */
const PATIENCE = 3;

/** The page of a room, and all building in it. */
export abstract class BaseRoomViewController<
  V extends BaseRoomView = BaseRoomView,
> extends TabBarViewController<V> {
  abstract readonly room: CurrentRoom;

  /** Things that are paid and still on their way into the room. */
  private arriving = 0;
  /** What follows on them is being shown. */
  private settling = false;
  /** An object has arrived since the level was last checked. */
  private hasArrived = false;
  private loading: { readonly roomId: string; readonly done: Promise<void> } | null = null;

  /** What happens when everything stands. */
  protected abstract onRoomComplete(): Promise<unknown>;
  /** There is nothing more to build, and something else to do: begins it and answers true. */
  abstract goOn(): boolean;

  /** A room has been put on the page. */
  protected onRoomShown(_room: Room | null): void {}

  get roomId(): string {
    return this.room.roomId;
  }

  /** While it is so, nothing may come up by itself. */
  get isInRoomBuildProgress(): boolean {
    return this.arriving > 0 || this.settling;
  }

  // ---- the room on the screen ----

  /** Shows the present room. Fails when it can't be loaded; the next call tries again. */
  override loadAllRoomResources(): Promise<void> {
    const { roomId } = this;
    if (this.loading?.roomId === roomId) return this.loading.done;
    const loading = { roomId, done: this.load(roomId) };
    this.loading = loading;
    loading.done.catch(() => {
      if (this.loading === loading) this.loading = null;
    });
    return loading.done;
  }

  /** The same for as long as it takes. */
  keepRoomShown(): void {
    this.loadAllRoomResources().catch((error) => {
      Logger.warn(`Room ${this.roomId} can't be shown yet:`, error);
      timers.delay(PATIENCE, () => {
        if (this.shown) this.keepRoomShown();
      });
    });
  }

  destroyRoom(): void {
    const room = this.view?.getRoom();
    this.loading = null;
    this.shown?.removeRoom();
    if (room) RoomResourceLoader.releaseRoomLoader(room.loader);
  }

  protected get shown(): V | null {
    return this.view?.isValid() ? this.view : null;
  }

  private async load(roomId: string): Promise<void> {
    const loader = RoomResourceLoader.roomLoaderWithId(roomId);
    const prefab = await loader.loadRoomBasePrefab();
    const view = this.shown;
    if (!view || this.roomId !== roomId) return;
    const former = view.getRoom();
    const shown = view.setRoom(prefab, loader);
    this.onRoomShown(view.getRoom());
    if (former && former.loader !== loader) RoomResourceLoader.releaseRoomLoader(former.loader);
    await shown;
  }

  protected override onFocus(): void {
    if (this.shown) this.shown.node.active = true;
    const audio = Entry.require(AudioManager);
    if (audio && !audio.isMusicPlaying) audio.playMusic(audio.getCurBGM());
  }

  protected override onResign(): void {
    if (this.shown) this.shown.node.active = false;
  }

  // ---- building: what is paid stands in the record at once, all else is only seen ----

  /** From the price over a place. */
  buildAtPlace(objectId: string, from: Point): boolean {
    return this.buildRoomObject(objectId, async ({ object, rewardItemId }) => {
      void flyReward(rewardItemId, from);
      await flyStars(this.room.buildStar, object.unlockMagicnum, from);
    });
  }

  /**
   * Buys an object if it is the next one and can be paid. `pay` shows the payment, then the object
   * comes into the room.
   */
  buildRoomObject(objectId: string, pay: (purchase: Purchase) => Promise<void>): boolean {
    const purchase = this.room.unlockRoomObject(objectId);
    if (!purchase) {
      Logger.warn(`数据端解锁部件校验失败: ${objectId}`);
      return false;
    }
    void this.show(purchase, pay);
    return true;
  }

  private async show(
    purchase: Purchase,
    pay: (purchase: Purchase) => Promise<void>,
  ): Promise<void> {
    const { id, xpreward } = purchase.object;
    const flyExperience = holdExperience(xpreward);
    this.arriving++;
    this.shown?.hideShortcutButton(id);
    if (this.room.isRoomObjectAllBuilt) cleanGameUI();
    SDKManager.Analytics.trackEvent('building_level').parameter('level_id', Number(id)).flush();
    try {
      await atMost(LONGEST_BUILD, pay(purchase));
      const build = this.shown?.getRoom()?.playBuildAnimationWithId(id);
      if (build) Entry.require(AudioManager).playAudio(AudioPath.SFX_BUILD);
      await atMost(LONGEST_BUILD, build ?? Promise.resolve());
    } catch (error) {
      Logger.error('副作用函数执行失败.', error);
    }
    flyExperience(this.shown?.getRoomObjectAnchorPosition(id) ?? { x: 0, y: 0 });
    this.shown?.showShortcutButton(id);
    this.arriving--;
    this.hasArrived = true;
    if (this.arriving === 0 && !this.settling) await this.settle();
  }

  /** Nothing arrives any more. The next thing may be on its way while the player looks at a window. */
  private async settle(): Promise<void> {
    let isComplete = false;
    let hasRisen = false;
    this.settling = true;
    try {
      while (this.hasArrived && this.arriving === 0) {
        this.hasArrived = false;
        if (await this.showNewLevel()) hasRisen = true;
      }
      // Read only now: the last object may have been bought while the level window was open.
      isComplete = this.arriving === 0 && this.room.isRoomObjectAllBuilt;
      if (isComplete) await this.onRoomComplete();
    } catch (error) {
      Logger.error(error);
    } finally {
      this.settling = false;
      if (isComplete) resetGameUI();
    }
    await timers.sleep(PAUSE);
    if (this.isInRoomBuildProgress || roomPorts.checkMainBuildRoomGuide()) return;
    if (hasRisen) roomPorts.executeLevelUpProcess();
  }

  /** Returns whether there was a new level, once the last window for it is closed. */
  private async showNewLevel(): Promise<boolean> {
    const status = Entry.require(StatusBarViewController);
    return status ? new Promise((resolve) => status.checkUpLevel(resolve)) : false;
  }
}
