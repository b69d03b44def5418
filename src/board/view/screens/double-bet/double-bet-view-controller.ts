import { Entry } from '../../../../core/entry';
import { registered, timers } from '../../../../engine';
import { BaseViewController } from '../../../../ui';
import { TabBarManager } from '../../../../ui/tabs/tab-bar-manager';
import { BoardFuncHelper } from '../../../model/board-func-helper';
import { player } from '../../../model/ports';
import { boardPorts } from '../../ports';
import { BaseTabBarBoardViewController } from '../board-page';
import type { DoubleBetView } from './double-bet-view';

/** Seconds on a board before the player is told of it, and between two looks whether it suits. */
const PATIENCE = 60;
const STEP = 10;

/** Tells of the double bet once, to a player who has been merging for a while and never met it. */
@registered('DoubleBetViewController')
export class DoubleBetViewController extends BaseViewController<DoubleBetView> {
  private loop = 0;

  override onDestroy(): void {
    this.stopCountDown();
  }

  countDownForAutoPopup(): void {
    this.stopCountDown();
    this.loop = timers.loop(PATIENCE, STEP, () => {
      if (!this.isDue || !boardPorts.takeMoment()) return;
      this.stopCountDown();
      this.showView();
    });
  }

  stopCountDown(): void {
    timers.cancel(this.loop);
    this.loop = 0;
  }

  override viewWillAppear(): void {
    player.doubleBetChoice().doubleBetUsed = true;
  }

  private get isDue(): boolean {
    if (player.doubleBetChoice().doubleBetUsed || BoardFuncHelper.isDoubleBetEnable) return false;
    return BoardFuncHelper.isDoubleBetFuncOpen && this.isBoardViewTop();
  }

  isBoardViewTop(): boolean {
    const page = Entry.require(TabBarManager).currentTabViewController?.topViewController;
    const isBoard = page instanceof BaseTabBarBoardViewController && page.isFocused;
    return isBoard && this.viewManager.showingMaskCount <= 0;
  }
}
