import type { Subscription } from 'rxjs';
import { Node, tween, tweens } from '../../../../engine';
import { ChildView, PLButton } from '../../../../ui';
import { BoardFuncHelper } from '../../../model/board-func-helper';
import { DoubleBetScene, switchDoubleBet } from './switch-double-bet';

/** The double bet's button in the item panel, which says when it is of use. */
export class DoubleBetSwitch extends ChildView {
  private readonly parts = this.needs({ bet_on: Node, bet_off: Node });
  private signal: Subscription | null = null;

  protected override onInit(): void {
    this.node.component(PLButton).onTouchEnd = () => {
      switchDoubleBet(DoubleBetScene.StatusBar);
      this.hop();
    };
    this.signal = BoardFuncHelper.doubleBetSignal.subscribe(() => this.refresh());
  }

  protected override onDestroy(): void {
    this.signal?.unsubscribe();
  }

  refresh(): void {
    const { isDoubleBetEnable: isOn } = BoardFuncHelper;
    this.parts.bet_on.active = isOn;
    this.parts.bet_off.active = !isOn;
  }

  private hop(): void {
    tweens.stopAllOf(this.node);
    tween(this.node).to(0.08, { scale: 1.2 }).to(0.16, { scale: 1 }, { easing: 'backOut' }).start();
  }
}
