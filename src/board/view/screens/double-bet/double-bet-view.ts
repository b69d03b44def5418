import { registered, Toggle } from '../../../../engine';
import { BaseView } from '../../../../ui';
import { BoardFuncHelper } from '../../../model/board-func-helper';
import { DoubleBetScene, switchDoubleBet } from './switch-double-bet';

/** Explains the double bet, with its switch. */
@registered('DoubleBetView')
export class DoubleBetView extends BaseView {
  private readonly parts = this.needs({ switch: Toggle });

  override viewPrefabDirectory(): string {
    return 'remote/-views/doublebet';
  }

  protected override onInit(): void {
    this.parts.switch.onToggle = () => switchDoubleBet(DoubleBetScene.Window);
    const signal = BoardFuncHelper.doubleBetSignal.subscribe((isOn) => {
      this.parts.switch.checked = isOn;
    });
    this.scope.defer(() => signal.unsubscribe());
  }
}
