import { skip } from 'rxjs';
import { BaseController } from '../../../../core/base-controller';
import { TipsManager } from '../../../../core/tips-manager';
import { registered } from '../../../../engine';
import { BoardFuncHelper } from '../../../model/board-func-helper';

/** Says in passing what each change of the double bet means. */
@registered('DoubleBetTipsViewController')
export class DoubleBetTipsViewController extends BaseController {
  protected override onGameStart(): void {
    const signal = BoardFuncHelper.doubleBetSignal
      .pipe(skip(1))
      .subscribe((isOn) => TipsManager.instance.show(isOn ? 'bet_on' : 'bet_off'));
    this.scope.defer(() => signal.unsubscribe());
  }
}
