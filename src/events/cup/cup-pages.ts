import type { BoardData } from '../../board/model/board-data';
import { BaseTabBarBoardViewController } from '../../board/view/screens/board-page';
import { AssetsManager } from '../../core/assets/assets-manager';
import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import { Entry } from '../../core/entry';
import { GameModule } from '../../core/game-enum';
import { type Atlas, type Frame, registered } from '../../engine';
import { ResourceType } from '../../player/resource-type';
import { BaseRoomViewController } from '../../rooms/base-room-view-controller';
import { CurrentRoom } from '../../rooms/model/current-room';
import { userCups } from './user-cup-data-model';
import type { CupBoardView } from './views/cup-board-view';
import type { CupRoomView } from './views/cup-room-view';

const ICONS = 'remote/-cup/task/icons';

export const cupRoom = new CurrentRoom(
  GameModule.Cup,
  ResourceType.CupStar,
  () => userCups().currentCupData ?? null,
);

/**
 * The page with the current cup's board. While the player is elsewhere, its view stays loaded but
 * hidden, so that it opens quickly.
 */
@registered('CupBoardViewController')
export class CupBoardViewController extends BaseTabBarBoardViewController<CupBoardView> {
  private icons: Promise<Atlas | null> | null = null;

  /** Loads the icon that represents pass points on order cards. */
  async loadPassIcon(): Promise<Frame | null> {
    this.icons ??= retryLoadWhileWanted(
      'The icon of the cup pass',
      () => AssetsManager.instance.loadAtlasAsync(ICONS),
      () => Entry.getController(CupBoardViewController) === this,
    );
    return (await this.icons)?.frame('cup_pass') ?? null;
  }

  /** Destroys the view and frees its icons, unless the view shows one of `boards`. */
  destroyViewUnlessShowing(boards: readonly (BoardData | null)[]): void {
    if (!this.view?.isValid() || boards.includes(this.view.gameBoardView.boardData)) return;
    // The view must be hidden before it is destroyed: only a board that closes notifies the rules
    // that the player has left it.
    this.hideView();
    this.destroyView();
    void this.icons?.then((atlas) => atlas && AssetsManager.release(ICONS, 'atlas'));
    this.icons = null;
  }
}

/**
 * The page with the current cup's room. A finished room doesn't lead to another one, because the
 * great order wins the cup, not the room.
 */
@registered('CupRoomViewController')
export class CupRoomViewController extends BaseRoomViewController<CupRoomView> {
  readonly room = cupRoom;

  override leaveFinishedRoom(): boolean {
    return false;
  }

  protected override async onRoomComplete(): Promise<void> {
    await this.loadedView?.getRoom()?.playCompleteAnimation();
  }
}
