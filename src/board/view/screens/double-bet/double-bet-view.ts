/*
 * Keeps a switch in step with the double bet setting, which can also be changed elsewhere.
 */
import { registered, Toggle } from '../../../../engine';
import { BaseView } from '../../../../ui';
import { BoardFuncHelper } from '../../../model/board-func-helper';
import { boardHooks } from '../../../model/ports';
import { DoubleBetScene, toggleAndReportDoubleBet } from './switch-double-bet';

@registered('DoubleBetView')
export class DoubleBetView extends BaseView {
  private readonly parts = this.needs({ switch: Toggle });

  override viewPrefabDirectory(): string {
    return 'remote/-views/doublebet';
  }

  protected override onInit(): void {
    const { parts } = this;
    // Flips the setting instead of passing on the switch's state, so the switch must already match
    // the setting before a tap.
    parts.switch.onToggle = () => toggleAndReportDoubleBet(DoubleBetScene.Window);
    parts.switch.checked = BoardFuncHelper.isDoubleBetEnable;
    this.scope.add(boardHooks.doubleBetChanged, (isOn) => {
      parts.switch.checked = isOn;
    });
  }
}
