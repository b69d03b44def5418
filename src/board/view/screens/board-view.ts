/*
 * Binds the shared board page to the player's main board: its data, its chosen theme and its way
 * back. The getters look their values up on access and keep no copy, so the base class sees the
 * current user data and theme choice.
 */
import { Entry } from '../../../core/entry';
import { registered } from '../../../engine';
import { PlayerManager } from '../../../player/player-manager';
import { TabBarManager } from '../../../ui/tabs/tab-bar-manager';
import { TabStage } from '../../../ui/tabs/tab-stage';
import type { BoardData } from '../../model/board-data';
import { UserBoardDataModel } from '../../model/connect-player';
import { ThemeController } from '../../model/theme-controller';
import { BaseBoardView } from './base-board-view';

/** The page of the main board. */
@registered('BoardView')
export class BoardView extends BaseBoardView {
  get boardData(): BoardData {
    return PlayerManager.instance.userData.getArea(UserBoardDataModel).boardData;
  }

  protected override get themeName(): string {
    // A chosen id without theme data gives an empty name instead of an error.
    const themes = Entry.require(ThemeController);
    return themes.boardThemeDataWithId(themes.chosenBoardThemeId())?.themePicture ?? '';
  }

  protected onBackButtonHandle(): void {
    // Does nothing while no tab controller is current.
    Entry.require(TabBarManager).currentTabViewController?.showViewController(TabStage.Room);
  }
}
