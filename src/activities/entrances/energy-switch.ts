import { BoardFuncHelper } from '../../board/model/board-func-helper';
import { DoubleBetSwitch } from '../../board/view/screens/double-bet/double-bet-switch';
import { EventName } from '../../core/event-name';

/** The double bet's switch beside the energy, from the level on at which it can be used. */
export class EnergySwitch extends DoubleBetSwitch {
  protected override onInit(): void {
    super.onInit();
    this.addEventListener(EventName.UP_LEVEL, this.refresh);
  }

  override refresh(): void {
    super.refresh();
    this.node.active = BoardFuncHelper.isDoubleBetFuncOpen;
  }
}
