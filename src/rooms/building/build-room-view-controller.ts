import { BoardType } from '../../board/model/game-board-define';
import { HeldAssets } from '../../core/assets/held-assets';
import { GameModule } from '../../core/game-enum';
import { Logger } from '../../core/logger';
import { type Atlas, type Frame, type Rect, registered, strayTaps, timers } from '../../engine';
import { BaseViewController } from '../../ui';
import { vibration } from '../../ui/settings/vibration';
import type { TabModule } from '../../ui/tabs/pages';
import type { ShowPayment } from '../base-room-view-controller';
import type { CurrentRoom } from '../model/current-room';
import { RoomInfoProvider } from '../model/room-info-provider';
import { RoomResourceLoader } from '../model/room-resource-loader';
import { BuildButton } from './build-button';
import type { BuildRoomView } from './build-room-view';

/**
 * Opens the list of objects that can be built in the room on the screen, and creates the button
 * that opens it.
 */
@registered('BuildRoomViewController')
export class BuildRoomViewController extends BaseViewController<BuildRoomView> {
  /**
   * Whether the player is on the way from the board to this list. Meanwhile, no pop-up may take its
   * place.
   */
  isPlayerComing = false;
  private readonly icons = new HeldAssets();

  protected override onGameStart(): void {
    this.preloadAfterStart();
  }

  get room(): CurrentRoom | null {
    return RoomInfoProvider.currentRoom;
  }

  createBuildButton(): BuildButton {
    return new BuildButton(
      () => this.openListOrMoveOn(),
      () => this.preloadBuildList(),
    );
  }

  /**
   * Whether the player can build something in the room for which this board earns stars, or leave
   * that room for the next one.
   */
  canBuildOrMoveOn(board: BoardType): boolean {
    return RoomInfoProvider.getRoom(moduleOf(board))?.canBuildOrMoveOn ?? false;
  }

  /** Takes the player out of the room if it is finished, or else opens the build list. */
  openListOrMoveOn(): void {
    vibration.play();
    this.viewManager.cancelTouchesAndPendingUi();
    if (RoomInfoProvider.currentRoomViewController?.leaveFinishedRoom()) return;
    this.showView();
  }

  /**
   * Called when the player leaves the board to build. `seconds` is the time until the room is on
   * the screen.
   */
  openListOrMoveOnAfter(seconds: number): void {
    this.isPlayerComing = true;
    timers.delay(seconds, () => {
      this.isPlayerComing = false;
      this.tryOpenListOrMoveOn();
    });
  }

  /**
   * Does the same as `openListOrMoveOn` for a player who comes from the board. Does nothing
   * if a window has opened, something is being built or the room isn't on the screen.
   */
  tryOpenListOrMoveOn(): void {
    const page = RoomInfoProvider.currentRoomViewController;
    const { showingMaskCount, isAnyViewPending } = this.viewManager;
    const isInSight = page?.view?.node.activeInHierarchy && showingMaskCount === 0;
    if (!isInSight || isAnyViewPending || page.isInRoomBuildProgress) return;
    if (!page.leaveFinishedRoom()) strayTaps.showAsAnswer(() => this.showView());
  }

  private preloadBuildList(): void {
    const { roomId } = this.room ?? {};
    this.viewManager.preloadViewController(this).catch((error) => Logger.warn(error));
    if (roomId) this.loadRoomBuildIconAtlas(roomId).catch((error) => Logger.warn(error));
  }

  /** Buys an object. Returns whether it was bought, as soon as it has appeared in the room. */
  async buildRoomObject(objectId: string, showPayment: ShowPayment): Promise<boolean> {
    const page = RoomInfoProvider.currentRoomViewController;
    return page ? page.runUnlockObjectProcess(objectId, showPayment) : false;
  }

  // ---- for guides ----

  /**
   * Returns the price button of the first row that the player can pay for, or else of the first
   * row. Returns null unless the list is fully open.
   */
  buildButtonShape(): Rect | null {
    return this.view?.isActive() ? this.view.buildButtonShape() : null;
  }

  /**
   * Buys the object that the guide points at, as if the player had tapped its button. Returns
   * whether the object was bought.
   */
  async buildGuidedObject(): Promise<boolean> {
    return this.view?.isActive() ? this.view.execute() : false;
  }

  // ---- icons ----

  /** Called when the player leaves a room: the list holds the rows and icons of that room. */
  releaseBuildList(): void {
    this.destroyView();
    this.releaseRoomBuildIconAtlas();
  }

  async retrieveRoomObjectBuildIcon(name: string): Promise<Frame | null> {
    return (await this.loadRoomBuildIconAtlas(this.room?.roomId ?? '')).frame(name);
  }

  /** Loads the icons of a room's objects, and releases those of the previous room. */
  private loadRoomBuildIconAtlas(roomId: string): Promise<Atlas> {
    const path = RoomResourceLoader.roomBuildIconAtlas(roomId);
    this.icons.release((held) => held === path);
    return this.icons.load(path, 'atlas');
  }

  releaseRoomBuildIconAtlas(): void {
    this.icons.release();
  }
}

const moduleOf = (board: BoardType): TabModule =>
  board === BoardType.CUP ? GameModule.Cup : GameModule.Main;
