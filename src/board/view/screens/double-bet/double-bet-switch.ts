import { EventName } from '../../../../core/event-name';
import { fade, Node, tween, tweens } from '../../../../engine';
import { ChildView, PLButton } from '../../../../ui';
import { BoardFuncHelper } from '../../../model/board-func-helper';
import { boardHooks } from '../../../model/ports';
import { DoubleBetScene, toggleAndReportDoubleBet } from './switch-double-bet';

/**
 * The button in the status bar that switches the double bet on and off. It is hidden until the
 * player reaches the level for it.
 */
export class DoubleBetSwitch extends ChildView {
  private readonly parts = this.needs({ power_bet_1: Node, power_bet_2: Node });

  protected override onInit(): void {
    this.node.component(PLButton).onTouchEnd = () => {
      toggleAndReportDoubleBet(DoubleBetScene.StatusBar);
      this.pulseOnce();
    };
    this.scope.add(boardHooks.doubleBetChanged, () => this.refresh());
    this.addEventListener(EventName.UP_LEVEL, this.refresh);
    this.refresh();
  }

  private refresh(): void {
    const { isDoubleBetEnable: isOn } = BoardFuncHelper;
    fade(this.node, BoardFuncHelper.isDoubleBetFuncOpen);
    this.parts.power_bet_1.active = !isOn;
    this.parts.power_bet_2.active = isOn;
  }

  private pulseOnce(): void {
    tweens.stopAllOf(this.node);
    tween(this.node).to(0.08, { scale: 1.2 }).to(0.16, { scale: 1 }, { easing: 'backOut' }).start();
  }
}
