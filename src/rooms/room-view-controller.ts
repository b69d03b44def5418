import { Entry } from '../core/entry';
import { GameModule } from '../core/game-enum';
import { Logger } from '../core/logger';
import { registered, timers } from '../engine';
import { MainViewController } from '../ui/main/main-view-controller';
import { ScreenTouchViewController } from '../ui/main/screen-touch-view-controller';
import { BaseRoomViewController } from './base-room-view-controller';
import { isEndingTold, missedStoryOf } from './model/chapter-story';
import { RoomConfigController } from './model/room-config-controller';
import { RoomInfoProvider } from './model/room-info-provider';
import { roomPuzzles } from './model/room-puzzles';
import { RoomResourceLoader } from './model/room-resource-loader';
import { RoomPuzzleViewController } from './puzzle/room-puzzle-view-controller';
import type { Room } from './room';
import { RoomFinishFlow } from './room-finish-flow';
import type { RoomView } from './room-view';

/** The room of the lane that the player is building, and the way to the next one. */
@registered('RoomViewController')
export class RoomViewController extends BaseRoomViewController<RoomView> {
  readonly room = RoomInfoProvider.mainRoom;
  private finishFlow: Promise<boolean> | null = null;
  /** The next room could not be entered, or the player was elsewhere. */
  private isLeavingDue = false;
  private cleaning = 0;

  override get isInRoomBuildProgress(): boolean {
    return super.isInRoomBuildProgress || this.finishFlow !== null;
  }

  protected override onGameStart(): void {
    this.scheduleToDeleteRoomResource();
  }

  override onDestroy(): void {
    timers.cancel(this.cleaning);
  }

  protected override onFocus(): void {
    super.onFocus();
    Entry.require(MainViewController).showView();
    Entry.require(ScreenTouchViewController).onRoomViewFocus();
  }

  protected override onResign(): void {
    super.onResign();
    Entry.require(MainViewController).hideView();
  }

  override onTabBarTransiteFocus(): void {
    if (this.isLeavingDue) this.goOn();
  }

  /** Settles when the room's puzzles are solved, or can't be shown. */
  async startPuzzleTour(): Promise<void> {
    if (this.shown) await Entry.require(RoomPuzzleViewController).playTour(this.shown);
  }

  // ---- the next room ----

  /**
   * At the start, makes up for what was cut short: the way to the next room, the ending, or a story.
   * Returns whether the player is in the next room now.
   */
  async tryGotoNextRoom(): Promise<boolean> {
    const { canGoNextRoom, roomAllBuilt, roomId } = this.room;
    if (canGoNextRoom || (roomAllBuilt && !isEndingTold(roomId))) return this.finishCurrentRoom();
    const story = missedStoryOf(roomId);
    if (story) {
      await this.runFlow(async () => {
        await new RoomFinishFlow(this).tellMissedStory(story);
        return false;
      });
    }
    return false;
  }

  /** After the last room it shows the ending again. */
  override goOn(): boolean {
    if (!this.room.isRoomObjectAllBuilt) return false;
    void this.finishCurrentRoom();
    return true;
  }

  async playRoomCompleteAnimation(): Promise<void> {
    await this.shown?.getRoom()?.playCompleteAnimation();
  }

  protected override onRoomShown(room: Room | null): void {
    if (!roomPuzzles.hasUnfinishedPuzzle) void room?.showPuzzleOutcome();
  }

  protected override onRoomComplete(): Promise<unknown> {
    return this.finishCurrentRoom();
  }

  private finishCurrentRoom(): Promise<boolean> {
    this.isLeavingDue = true;
    // The room must be in sight; otherwise this waits until the player comes back to it.
    if (!this.isFocused) return Promise.resolve(false);
    return this.runFlow(() => this.leave());
  }

  /** One at a time, and no window opens by itself meanwhile. */
  private runFlow(flow: () => Promise<boolean>): Promise<boolean> {
    this.finishFlow ??= flow().finally(() => {
      this.finishFlow = null;
    });
    return this.finishFlow;
  }

  private async leave(): Promise<boolean> {
    const { roomId: former, nextRoom } = this.room;
    try {
      if (!nextRoom) {
        this.isLeavingDue = false;
        await new RoomFinishFlow(this).playEnding();
        return false;
      }
      if (!(await new RoomFinishFlow(this).goToNextRoom(nextRoom.id))) return false;
      this.isLeavingDue = false;
      void RoomResourceLoader.deleteAllAssetBundleForRoomId(former);
      return true;
    } catch (error) {
      Logger.error('The way to the next room was cut short:', error);
      return false;
    }
  }

  // ---- downloads ----

  /** Only the current room stays in the download cache; the others are deleted one a second. */
  private scheduleToDeleteRoomResource(): void {
    const rooms = RoomConfigController.getAllRoomModels(GameModule.Main).map(({ id }) => id);
    const deleteNext = () => {
      const id = rooms.shift();
      if (id && id !== this.roomId) void RoomResourceLoader.deleteAllAssetBundleForRoomId(id);
    };
    this.cleaning = timers.loopUntil(1, 1, deleteNext, () => rooms.length === 0);
  }
}
