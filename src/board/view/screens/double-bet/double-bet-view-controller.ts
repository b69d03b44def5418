import { registered, timers } from '../../../../engine';
import { BaseViewController } from '../../../../ui';
import { BoardFuncHelper } from '../../../model/board-func-helper';
import { player } from '../../../model/ports';
import { boardPorts } from '../../ports';
import type { DoubleBetView } from './double-bet-view';

/** Seconds on a board before the player is told of it. */
const SECONDS_BEFORE_POPUP = 60;

/** Tells of the double bet once, to a player who has been merging for a while and never met it. */
@registered('DoubleBetViewController')
export class DoubleBetViewController extends BaseViewController<DoubleBetView> {
  private countDown = 0;

  get shouldIntroduce(): boolean {
    return (
      !player.doubleBetChoice().doubleBetUsed &&
      !BoardFuncHelper.isDoubleBetEnable &&
      BoardFuncHelper.isDoubleBetFuncOpen
    );
  }

  override onDestroy(): void {
    this.stopCountDown();
  }

  countDownForAutoPopup(): void {
    this.stopCountDown();
    this.countDown = timers.delay(SECONDS_BEFORE_POPUP, () => boardPorts.requestDoubleBetPopup());
  }

  stopCountDown(): void {
    timers.cancel(this.countDown);
  }

  override viewWillAppear(): void {
    player.doubleBetChoice().doubleBetUsed = true;
  }
}
