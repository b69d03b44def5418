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

/** The list of what can be built in the room on the screen, and the button that opens it. */
@registered('BuildRoomViewController')
export class BuildRoomViewController extends BaseViewController<BuildRoomView> {
  /** The player has left the board for it: no window that comes by itself may take its place. */
  isPlayerComing = false;
  private readonly icons = new HeldAssets();

  protected override onGameStart(): void {
    this.loadAfterStart();
  }

  get room(): CurrentRoom | null {
    return RoomInfoProvider.currentRoom;
  }

  createBuildButton(): BuildButton {
    return new BuildButton(
      () => this.continueBuilding(),
      () => this.preloadList(),
    );
  }

  /** Whether the room has something to do for a player on that board. */
  canBuild(board: BoardType): boolean {
    return RoomInfoProvider.getRoom(moduleOf(board))?.hasNextStep ?? false;
  }

  /** Whatever the player can do next in the room: build, or go on to the next one. */
  continueBuilding(): void {
    vibration.play();
    this.viewManager.dropLate();
    if (RoomInfoProvider.currentRoomViewController?.leaveFinishedRoom()) return;
    this.showView();
  }

  /** The player leaves the board to build, and will be in the room in so many seconds. */
  continueBuildingAfter(seconds: number): void {
    this.isPlayerComing = true;
    timers.delay(seconds, () => {
      this.isPlayerComing = false;
      this.continueBuildingUnlessBusy();
    });
  }

  /** As `open` for a player who has left the board to build, unless something else was begun on the way. */
  continueBuildingUnlessBusy(): void {
    const page = RoomInfoProvider.currentRoomViewController;
    const { showingMaskCount, isViewOnItsWay } = this.viewManager;
    const isInSight = page?.view?.node.activeInHierarchy && showingMaskCount === 0;
    if (!isInSight || isViewOnItsWay || page.isInRoomBuildProgress) return;
    if (!page.leaveFinishedRoom()) strayTaps.answer(() => this.showView());
  }

  private preloadList(): void {
    const { roomId } = this.room ?? {};
    this.viewManager.preloadViewController(this).catch((error) => Logger.warn(error));
    if (roomId) this.loadRoomBuildIconAtlas(roomId).catch((error) => Logger.warn(error));
  }

  /** Returns whether the object was bought, once it stands in the room. */
  async buildRoomObject(objectId: string, showPayment: ShowPayment): Promise<boolean> {
    const page = RoomInfoProvider.currentRoomViewController;
    vibration.play();
    return page ? page.runUnlockObjectProcess(objectId, showPayment) : false;
  }

  // ---- for guides ----

  /** Of the first row that can be paid, or else the first row; null while the list is closed. */
  buildButtonShape(): Rect | null {
    return this.view?.isActive() ? this.view.buildButtonShape() : null;
  }

  /** Does what a tap there does. */
  async execute(): Promise<boolean> {
    return this.view?.isActive() ? this.view.execute() : false;
  }

  // ---- icons ----

  /** The player has left the room whose rows and icons it holds. */
  releaseRoom(): void {
    this.destroyView();
    this.releaseRoomBuildIconAtlas();
  }

  async retrieveRoomObjectBuildIcon(name: string): Promise<Frame | null> {
    return (await this.loadRoomBuildIconAtlas(this.room?.roomId ?? '')).frame(name);
  }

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
