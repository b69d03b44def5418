import { BoardType } from '../../board/model/game-board-define';
import { AssetsManager } from '../../core/assets/assets-manager';
import type { BaseController } from '../../core/base-controller';
import { GameModule } from '../../core/game-enum';
import { Logger } from '../../core/logger';
import { type Atlas, type Frame, registered } from '../../engine';
import { BaseViewController } from '../../ui';
import { vibration } from '../../ui/settings/vibration';
import { feature } from '../../ui/tabs/feature';
import { pages, type TabModule } from '../../ui/tabs/pages';
import { TabStage } from '../../ui/tabs/tab-stage';
import { currentRoomPage } from '../current-room-page';
import type { CurrentRoom, Purchase } from '../model/current-room';
import { RoomInfoProvider } from '../model/room-info-provider';
import { RoomResourceLoader } from '../model/room-resource-loader';
import { BuildButton } from './build-button';
import type { BuildRoomView } from './build-room-view';

/** The page of a board knows the way from there to building. */
interface BoardPage extends BaseController {
  jumpToBuild(): void;
}

/** The list of what can be built in the room on the screen, and the button that opens it. */
@registered('BuildRoomViewController')
export class BuildRoomViewController extends BaseViewController<BuildRoomView> {
  private icons: { readonly path: string; readonly load: Promise<Atlas> } | null = null;

  get room(): CurrentRoom | null {
    return RoomInfoProvider.currentRoom;
  }

  createBuildButton(): BuildButton {
    return new BuildButton(
      () => this.open(),
      () => this.prepare(),
    );
  }

  canBuild(board: BoardType): boolean {
    return RoomInfoProvider.getRoom(moduleOf(board))?.hasRoomObjectCanUnlock ?? false;
  }

  jumpToBuild(board: BoardType): void {
    feature<BoardPage>(pages[moduleOf(board)][TabStage.Board])?.jumpToBuild();
  }

  /** Whatever the player can do next in his room: build, or go on to the next one. */
  open(): void {
    vibration.play();
    if (currentRoomPage()?.goOn()) return;
    this.showView();
  }

  private prepare(): void {
    const { roomId } = this.room ?? {};
    this.viewManager.preloadViewController(this).catch((error) => Logger.warn(error));
    if (roomId) this.loadRoomBuildIconAtlas(roomId).catch((error) => Logger.warn(error));
  }

  build(objectId: string, pay: (purchase: Purchase) => Promise<void>): void {
    vibration.play();
    currentRoomPage()?.buildRoomObject(objectId, pay);
  }

  /** Null, and a word in the log, for a picture that can't be had. */
  async retrieveRoomObjectBuildIcon(name: string): Promise<Frame | null> {
    const roomId = this.room?.roomId ?? '';
    try {
      return (await this.loadRoomBuildIconAtlas(roomId)).frame(name);
    } catch (error) {
      Logger.warn(`获取房间 ${roomId} 部件 ${name} 图标失败`, error);
      return null;
    }
  }

  private loadRoomBuildIconAtlas(roomId: string): Promise<Atlas> {
    const path = RoomResourceLoader.roomBuildIconAtlas(roomId);
    if (this.icons?.path === path) return this.icons.load;
    this.releaseRoomBuildIconAtlas();
    const icons = { path, load: AssetsManager.instance.loadAtlasAsync(path) };
    this.icons = icons;
    icons.load.catch(() => {
      if (this.icons === icons) this.icons = null;
    });
    return icons.load;
  }

  releaseRoomBuildIconAtlas(): void {
    const { icons } = this;
    this.icons = null;
    icons?.load.then(
      () => AssetsManager.instance?.releaseAsset(icons.path, 'atlas'),
      () => {},
    );
  }
}

const moduleOf = (board: BoardType): TabModule =>
  board === BoardType.CUP ? GameModule.Cup : GameModule.Main;
