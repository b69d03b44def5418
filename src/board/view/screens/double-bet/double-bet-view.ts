import { registered, Toggle } from '../../../../engine';
import { BaseView } from '../../../../ui';
import { StrayTaps } from '../../../../ui/stray-taps';
import { BoardFuncHelper } from '../../../model/board-func-helper';
import { boardHooks } from '../../../model/ports';
import { DoubleBetScene, switchDoubleBet } from './switch-double-bet';

/** Explains the double bet, with its switch. It may come up under a finger that taps a producer. */
@registered('DoubleBetView')
export class DoubleBetView extends BaseView {
  private readonly parts = this.needs({ switch: Toggle });
  private readonly taps = new StrayTaps();

  override viewPrefabDirectory(): string {
    return 'remote/-views/doublebet';
  }

  protected override onInit(): void {
    const { parts, taps } = this;
    parts.switch.onToggle = () => {
      if (taps.isStray()) parts.switch.checked = BoardFuncHelper.isDoubleBetEnable;
      else switchDoubleBet(DoubleBetScene.Window);
    };
    parts.switch.checked = BoardFuncHelper.isDoubleBetEnable;
    this.scope.add(boardHooks.doubleBetChanged, (isOn) => {
      parts.switch.checked = isOn;
    });
  }

  protected override onOpen(): void {
    this.taps.onOpen();
  }
}
