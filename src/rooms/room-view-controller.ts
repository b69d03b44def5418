import { Entry } from '../core/entry';
import { GameModule } from '../core/game-enum';
import { registered, timers } from '../engine';
import { ScreenTouchViewController } from '../ui/main/screen-touch-view-controller';
import { BaseRoomViewController, type ShowPayment } from './base-room-view-controller';
import { PassRoomViewController } from './finished/pass-room-view-controller';
import { endingAfter, missedStoryOf, setStoryState, wasEndingMissed } from './model/chapter-story';
import { RoomConfigController } from './model/room-config-controller';
import { RoomInfoProvider } from './model/room-info-provider';
import { roomPuzzles } from './model/room-puzzles';
import { RoomResourceLoader } from './model/room-resource-loader';
import { RoomPuzzleViewController } from './puzzle/room-puzzle-view-controller';
import { RoomFinishFlow } from './room-finish-flow';
import type { RoomView } from './room-view';

/** The room of the lane that the player is building, and the way to the next one. */
@registered('RoomViewController')
export class RoomViewController extends BaseRoomViewController<RoomView> {
  readonly room = RoomInfoProvider.mainRoom;
  /** The room was finished while the player was elsewhere. */
  private shouldLeaveOnReturn = false;
  private cleaning = 0;

  protected override onGameStart(): void {
    this.scheduleToDeleteRoomResource();
  }

  override onDestroy(): void {
    timers.cancel(this.cleaning);
  }

  protected override onFocus(): void {
    super.onFocus();
    Entry.require(ScreenTouchViewController).onRoomViewFocus();
  }

  protected override onResign(): void {
    super.onResign();
    Entry.require(PassRoomViewController).hideSign();
  }

  override onTabBarTransiteFocus(): void {
    if (this.shouldLeaveOnReturn) this.leaveFinishedRoom();
  }

  /** Whether puzzles are due and can be seen. Those of a room that is late come with the next start. */
  get hasPuzzlesToShow(): boolean {
    const room = this.isRoomShown && this.loadedView?.getRoom();
    return room && roomPuzzles.hasUnfinishedPuzzle ? room.hasPuzzlesLoaded : false;
  }

  /** Settles when the room's puzzles are solved, or can't be shown. */
  async startPuzzleTour(): Promise<void> {
    if (this.loadedView) await Entry.require(RoomPuzzleViewController).playPuzzles(this.loadedView);
  }

  // ---- the next room ----

  /**
   * At the start, makes up for what was cut short: the way to the next room, the ending, or a story.
   * Settles when the player has the screen again.
   */
  async tryGotoNextRoom(): Promise<void> {
    const { canGoNextRoom, roomAllBuilt, roomId } = this.room;
    if (canGoNextRoom || (roomAllBuilt && wasEndingMissed(roomId))) {
      await this.flow.playFinale(() => this.onRoomComplete());
      return;
    }
    const story = missedStoryOf(roomId);
    if (story) await this.flow.playFinale(() => new RoomFinishFlow(this).showMissedStory(story));
  }

  /** After the last room it shows the ending again. */
  override leaveFinishedRoom(): boolean {
    if (!this.room.isRoomObjectAllBuilt) return false;
    void this.flow.playFinale(() => this.onRoomComplete());
    return true;
  }

  override runUnlockObjectProcess(objectId: string, showPayment: ShowPayment): Promise<boolean> {
    const building = super.runUnlockObjectProcess(objectId, showPayment);
    // Whatever cuts the celebration short: on another device it would come months later.
    if (this.room.roomAllBuilt) setStoryState(endingAfter(this.roomId), 'missed');
    return building;
  }

  async playRoomCompleteAnimation(): Promise<void> {
    await this.loadedView?.getRoom()?.playCompleteAnimation();
  }

  /** To the next room, or to the ending. The player may stay, and go on later. */
  protected override async onRoomComplete(): Promise<void> {
    // The room must be in sight; otherwise this waits until the player comes back to it.
    this.shouldLeaveOnReturn = !this.isFocused;
    if (this.shouldLeaveOnReturn) return;
    const { roomId: former, nextRoom } = this.room;
    if (!nextRoom) {
      await new RoomFinishFlow(this).playEnding();
    } else if (await new RoomFinishFlow(this).goToNextRoom(nextRoom.id)) {
      void RoomResourceLoader.deleteAllAssetBundleForRoomId(former);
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
