import { Entry } from '../core/entry';
import { GameModule } from '../core/game-enum';
import { Logger } from '../core/logger';
import { registered, timers } from '../engine';
import { RedDotManager, RedDotType } from '../ui';
import { MainViewController } from '../ui/main/main-view-controller';
import { ScreenTouchViewController } from '../ui/main/screen-touch-view-controller';
import { BaseRoomViewController } from './base-room-view-controller';
import { RoomConfigController, type RoomRow } from './model/room-config-controller';
import { RoomInfoProvider } from './model/room-info-provider';
import { RoomResourceLoader } from './model/room-resource-loader';
import { goToNextRoom } from './next-room';
import { PassRoomViewController } from './pass/pass-room-view-controller';
import type { RoomView } from './room-view';
import './room-view';

/** The room of the lane that the player does up, and the way to the next one. */
@registered('RoomViewController')
export class RoomViewController extends BaseRoomViewController<RoomView> {
  readonly room = RoomInfoProvider.mainRoom;
  private leaving: Promise<boolean> | null = null;
  /** The next room could not be entered, or the player was elsewhere. */
  private isLeavingDue = false;
  private cleaning = 0;

  override get isInRoomBuildProgress(): boolean {
    return super.isInRoomBuildProgress || this.leaving !== null;
  }

  protected override onInit(): void {
    RedDotManager.answerFor(
      RedDotType.CanUnlockRoomObject,
      () => RoomInfoProvider.currentRoom?.hasRoomObjectCanUnlock ?? false,
    );
  }

  protected override onGameStart(): void {
    this.scheduleToDeleteRoomResource();
  }

  override onDestroy(): void {
    timers.cancel(this.cleaning);
  }

  protected override onFocus(): void {
    super.onFocus();
    Entry.getController(MainViewController)?.showView();
    Entry.getController(ScreenTouchViewController)?.onRoomViewFocus();
  }

  protected override onResign(): void {
    super.onResign();
    Entry.getController(MainViewController)?.hideView();
  }

  override onTabBarTransiteFocus(): void {
    if (this.isLeavingDue) void this.tryGotoNextRoom();
  }

  // ---- the next room ----

  /** Answers whether the player is in the next room now. */
  tryGotoNextRoom(): Promise<boolean> {
    const { canGoNextRoom, nextRoom: next } = this.room;
    if (!canGoNextRoom || !next) return Promise.resolve(false);
    this.isLeavingDue = true;
    // The room must be in sight; otherwise he goes on when he comes back to it.
    if (!this.isFocused) return Promise.resolve(false);
    this.leaving ??= this.leave(next).finally(() => {
      this.leaving = null;
    });
    return this.leaving;
  }

  override goOn(): boolean {
    if (!this.room.canGoNextRoom) return false;
    void this.tryGotoNextRoom();
    return true;
  }

  async playRoomCompleteAnimation(): Promise<void> {
    await this.shown?.getRoom()?.playCompleteAnimation();
  }

  protected override async onRoomComplete(): Promise<void> {
    if (await this.tryGotoNextRoom()) return;
    if (this.room.nextRoom || !this.isFocused) return;
    // The end of the lane, for now.
    void Entry.getController(PassRoomViewController)?.playWellDoneAnimation();
    await this.playRoomCompleteAnimation();
  }

  private async leave(next: RoomRow): Promise<boolean> {
    try {
      const former = this.roomId;
      if (!(await goToNextRoom(this, next))) return false;
      this.isLeavingDue = false;
      void RoomResourceLoader.deleteAllAssetBundleForRoomId(former);
      return true;
    } catch (error) {
      Logger.error('The way to the next room was cut short:', error);
      return false;
    }
  }

  // ---- downloads ----

  /** Rooms in which the player isn't need no place on the device; one after the other they go. */
  private scheduleToDeleteRoomResource(): void {
    const rooms = RoomConfigController.getAllRoomModels(GameModule.Main).map(({ id }) => id);
    const deleteNext = () => {
      const id = rooms.shift();
      if (id && id !== this.roomId) void RoomResourceLoader.deleteAllAssetBundleForRoomId(id);
    };
    this.cleaning = timers.loopUntil(1, 1, deleteNext, () => rooms.length === 0);
  }
}
