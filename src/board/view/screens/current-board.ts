import { Entry } from '../../../core/entry';
import { GameModule } from '../../../core/game-enum';
import { TabBarManager } from '../../../ui/tabs/tab-bar-manager';
import { BoardController } from '../../model/board-controller';
import { BoardType } from '../../model/game-board-define';
import { type BoardPage, findBoardPage } from './board-page';

export const curBoardViewController = (): BoardPage | undefined =>
  findBoardPage(BoardController.curBoardType);

/**
 * Returns the page of the main board, or of the cup's board if the player is in a cup. The page may
 * be hidden.
 */
export function curTabBarBoardViewController(): BoardPage | undefined {
  const isCup = Entry.require(TabBarManager).currentGameModule === GameModule.Cup;
  return findBoardPage(isCup ? BoardType.CUP : BoardType.MAIN);
}
