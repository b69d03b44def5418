import { Entry } from '../core/entry';
import { GameModule } from '../core/game-enum';
import { registered, timers } from '../engine';
import { ScreenTouchViewController } from '../ui/main/screen-touch-view-controller';
import { BaseRoomViewController, type ShowPayment } from './base-room-view-controller';
import { PassRoomViewController } from './finished/pass-room-view-controller';
import {
  chapterStoryToRetry,
  gameEndingAfter,
  setStoryStateUnlessTold,
  wasEndingMissed,
} from './model/chapter-story';
import { RoomConfigController } from './model/room-config-controller';
import { RoomInfoProvider } from './model/room-info-provider';
import { roomPuzzles } from './model/room-puzzles';
import { RoomResourceLoader } from './model/room-resource-loader';
import { RoomPuzzleViewController } from './puzzle/room-puzzle-view-controller';
import { RoomFinishFlow } from './room-finish-flow';
import type { RoomView } from './room-view';

/**
 * The page with the main game's room that the player is building. When this room is finished, the
 * page leads to the next room, or to the ending.
 */
@registered('RoomViewController')
export class RoomViewController extends BaseRoomViewController<RoomView> {
  readonly room = RoomInfoProvider.mainRoom;
  /**
   * Whether the room was finished while the player was on another page. If so, the game moves on to
   * the next room when the player returns.
   */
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
    // Moves the view that notices taps above all views that were opened meanwhile.
    this.viewManager.resetViewLayer(Entry.require(ScreenTouchViewController));
  }

  protected override onResign(): void {
    super.onResign();
    Entry.require(PassRoomViewController).hideMessage();
  }

  override onTabBarTransiteFocus(): void {
    if (this.shouldLeaveOnReturn) this.leaveFinishedRoom();
  }

  /**
   * Whether the room has unsolved puzzles that can be shown now. If they are still loading, they
   * are shown at the next start of the game.
   */
  get hasPuzzlesToShow(): boolean {
    const room = this.isRoomShown && this.loadedView?.getRoom();
    return room && roomPuzzles.hasUnfinishedPuzzle ? room.hasPuzzlesLoaded : false;
  }

  /**
   * Gives the player the stars for the room's puzzles, and lets them solve the puzzles. Resolves
   * when the puzzles are solved, or can't be shown.
   */
  async startPuzzleTour(): Promise<void> {
    if (this.loadedView)
      await Entry.require(RoomPuzzleViewController).giveStarsAndPlay(this.loadedView);
  }

  // ---- the way to the next room ----

  /**
   * Called at the start of the game. Continues something that was cut short: the way to the next
   * room, the ending, or the story of a chapter. Resolves when the player can use the screen again.
   */
  async tryGotoNextRoom(): Promise<void> {
    const { canGoNextRoom, roomAllBuilt, roomId } = this.room;
    if (canGoNextRoom || (roomAllBuilt && wasEndingMissed(roomId))) {
      await this.flow.playFinale(() => this.onRoomComplete());
      return;
    }
    const story = chapterStoryToRetry(roomId);
    if (story) await this.flow.playFinale(() => new RoomFinishFlow(this).showMissedStory(story));
  }

  /**
   * Leads to the next room, or shows the ending again after the last room. Returns false if the
   * room isn't finished.
   */
  override leaveFinishedRoom(): boolean {
    if (!this.room.isRoomObjectAllBuilt) return false;
    void this.flow.playFinale(() => this.onRoomComplete());
    return true;
  }

  override runUnlockObjectProcess(objectId: string, showPayment: ShowPayment): Promise<boolean> {
    const building = super.runUnlockObjectProcess(objectId, showPayment);
    // Mark the ending as missed until it is shown, because anything may cut the celebration short.
    // Only this device keeps the mark. Otherwise, another device might show the ending months
    // later.
    if (this.room.roomAllBuilt) setStoryStateUnlessTold(gameEndingAfter(this.roomId), 'missed');
    return building;
  }

  async playRoomCompleteAnimation(): Promise<void> {
    await this.loadedView?.getRoom()?.playCompleteAnimation();
  }

  /**
   * Leads to the next room, or to the ending after the last one. The player may stay in the room
   * and continue later.
   */
  protected override async onRoomComplete(): Promise<void> {
    // If the player is on another page, wait for the player's return.
    this.shouldLeaveOnReturn = !this.isFocused;
    if (this.shouldLeaveOnReturn) return;
    const { roomId: former, nextRoom } = this.room;
    if (!nextRoom) {
      await new RoomFinishFlow(this).playGameEnding();
    } else if (await new RoomFinishFlow(this).celebrateAndMoveOn(nextRoom.id)) {
      void RoomResourceLoader.deleteAllAssetBundleForRoomId(former);
    }
  }

  // ---- downloads ----

  /** Deletes the downloaded files of all rooms but the current one, one room each second. */
  private scheduleToDeleteRoomResource(): void {
    const rooms = RoomConfigController.getAllRoomModels(GameModule.Main).map(({ id }) => id);
    const deleteNext = () => {
      const id = rooms.shift();
      if (id && id !== this.roomId) void RoomResourceLoader.deleteAllAssetBundleForRoomId(id);
    };
    this.cleaning = timers.loopUntil(1, 1, deleteNext, () => rooms.length === 0);
  }
}
