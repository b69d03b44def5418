import { AudioManager } from '../core/audio-manager';
import { AudioPath } from '../core/audio-path';
import { Entry } from '../core/entry';
import { Logger } from '../core/logger';
import { type Point, timers } from '../engine';
import { SDKManager } from '../platform/sdk-manager';
import { MainViewController } from '../ui/main/main-view-controller';
import { StatusBarViewController } from '../ui/status/status-bar-view-controller';
import { TabBarViewController } from '../ui/tabs/tab-bar-view-controller';
import type { BaseRoomView } from './base-room-view';
import { atMost, flyReward, flyStars, holdExperience } from './flights';
import type { CurrentRoom, Purchase } from './model/current-room';
import { RoomResourceLoader } from './model/room-resource-loader';
import { roomPorts } from './ports';
import type { Room } from './room';
import { cleanGameUI, resetGameUI } from './screen-space';

/** Seconds. The longest that an object takes to appear, and the pause before something new comes up. */
const LONGEST_BUILD = 6;
const PAUSE = 0.5;
/** Until the load of a room is retried. */
const RETRY_DELAY = 3;

export type ShowPayment = (purchase: Purchase) => Promise<void>;

/** The page of a room, and all building in it. */
export abstract class BaseRoomViewController<
  V extends BaseRoomView = BaseRoomView,
> extends TabBarViewController<V> {
  abstract readonly room: CurrentRoom;

  /** Objects that are paid and still on their way into the room. */
  private arriving = 0;
  /** What follows on them is being shown. */
  private settling = false;
  /** An object has arrived since the level was last checked. */
  private hasArrived = false;
  private hasLevelledUp = false;
  private loading: { readonly roomId: string; readonly done: Promise<void> } | null = null;

  /** What happens when every object is built. */
  protected abstract onRoomComplete(): Promise<unknown>;
  /** In a finished room: begins what comes after it, and returns true. */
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

  /** Shows the present room. Fails when it can't be loaded; the next call retries. */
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

  /** The same, with retries until it works. */
  keepRoomShown(): void {
    this.loadAllRoomResources().catch((error) => {
      Logger.warn(`Room ${this.roomId} can't be shown yet:`, error);
      timers.delay(RETRY_DELAY, () => {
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
    if (!audio.isMusicPlaying) audio.playMusic(audio.getCurBGM());
  }

  protected override onResign(): void {
    if (this.shown) this.shown.node.active = false;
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
    this.arriving++;
    await this.playArrival(purchase, showPayment);
    this.arriving--;
    if (this.arriving === 0 && !this.room.isRoomObjectAllBuilt) main().showUI(true);
    this.hasArrived = true;
    if (this.arriving === 0 && !this.settling) await this.settle();
    return true;
  }

  private async playArrival(purchase: Purchase, showPayment: ShowPayment): Promise<void> {
    const { id, xpreward } = purchase.object;
    const flyExperience = holdExperience(xpreward);
    this.shown?.hideShortcutButton(id);
    if (this.room.isRoomObjectAllBuilt) cleanGameUI();
    else main().hideGiftPackLayer(true);
    SDKManager.Analytics.trackEvent('building_level').parameter('level_id', Number(id)).flush();
    Entry.require(AudioManager).playAudio(AudioPath.ITEM_BUILD_LOOP);
    try {
      await atMost(LONGEST_BUILD, showPayment(purchase));
      const build = this.shown?.getRoom()?.playBuildAnimationWithId(id);
      if (build) Entry.require(AudioManager).playAudio(AudioPath.SFX_BUILD);
      await atMost(LONGEST_BUILD, build ?? Promise.resolve());
    } catch (error) {
      Logger.error('副作用函数执行失败.', error);
    }
    const view = this.shown;
    if (!view) return;
    flyExperience(view.getRoomObjectAnchorPosition(id));
    view.showShortcutButton(id);
  }

  /** The player may buy the next object, even the last one, just as a level window opens. */
  private async settle(): Promise<void> {
    this.settling = true;
    while (this.hasArrived && this.arriving === 0 && this.shown) {
      this.hasArrived = false;
      if (await showNewLevels()) this.hasLevelledUp = true;
    }
    if (this.arriving === 0) void this.followUp();
    else this.settling = false;
  }

  /** What a finished room leads to; then a guide, or what a new level offers. */
  private async followUp(): Promise<void> {
    if (this.shown && this.room.isRoomObjectAllBuilt) {
      await this.onRoomComplete().catch((error) => Logger.error(error));
      if (this.shown) resetGameUI();
    }
    this.settling = false;
    await timers.sleep(PAUSE);
    if (this.isInRoomBuildProgress) return;
    const { hasLevelledUp } = this;
    this.hasLevelledUp = false;
    if (!roomPorts.checkMainBuildRoomGuide() && hasLevelledUp) roomPorts.executeLevelUpProcess();
  }
}

const main = () => Entry.require(MainViewController);

/** Returns whether there was a new level, once the last window for it is closed. */
const showNewLevels = (): Promise<boolean> =>
  new Promise((resolve) => Entry.require(StatusBarViewController).checkUpLevel(resolve));
