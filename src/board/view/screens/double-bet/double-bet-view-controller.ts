import { registered, timers } from '../../../../engine';
import { BaseViewController } from '../../../../ui';
import { BoardFuncHelper } from '../../../model/board-func-helper';
import { player } from '../../../model/ports';
import { boardPorts } from '../../ports';
import type { DoubleBetView } from './double-bet-view';

/** Seconds that the player has to spend on a board before the window opens on its own. */
const SECONDS_BEFORE_POPUP = 60;

/**
 * Controls the window that introduces the double bet. It opens once on its own, for players who
 * have never used the double bet.
 */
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

  /** Restarts the countdown after which the pop-up may open by itself. */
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
