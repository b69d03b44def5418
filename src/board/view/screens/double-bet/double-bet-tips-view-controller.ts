import { type Subscription, skip } from 'rxjs';
import { BaseController } from '../../../../core/base-controller';
import { TipsManager } from '../../../../core/tips-manager';
import { registered } from '../../../../engine';
import { BoardFuncHelper } from '../../../model/board-func-helper';

/** Says in passing what each change of the double bet means. */
@registered('DoubleBetTipsViewController')
export class DoubleBetTipsViewController extends BaseController {
  private signal: Subscription | null = null;

  protected override onGameStart(): void {
    this.signal = BoardFuncHelper.doubleBetSignal
      .pipe(skip(1))
      .subscribe((isOn) => TipsManager.instance.show(isOn ? 'bet_on' : 'bet_off'));
  }

  override onDestroy(): void {
    this.signal?.unsubscribe();
  }
}
