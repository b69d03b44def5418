/*
 * Shows a tip whenever the double bet changes, wherever it was switched, because it listens to the
 * shared hook from game start.
 */
import { BaseController } from '../../../../core/base-controller';
import { tip } from '../../../../core/tips-manager';
import { registered } from '../../../../engine';
import { boardHooks } from '../../../model/ports';

@registered('DoubleBetTipsViewController')
export class DoubleBetTipsViewController extends BaseController {
  protected override onGameStart(): void {
    this.scope.add(boardHooks.doubleBetChanged, (isOn) => tip(isOn ? 'bet_on' : 'bet_off'));
  }
}
