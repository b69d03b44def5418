import { guarded, registered } from '../../engine';
import { BaseViewController } from '../base-view-controller';
import type { CommonView } from './common-view';
import './common-view';

/** Exactly one of the two calls is made. */
export interface Tip {
  readonly tip: string;
  readonly greenBtnCall?: (() => void) | null;
  /** The player closed the dialog, or it could not be shown. */
  readonly closeCall?: (() => void) | null;
  readonly greenBtnText: string;
}

/** Tells the player what can't go on without an answer; one message after the other. */
@registered('CommonViewController')
export class CommonViewController extends BaseViewController<CommonView> {
  private readonly tips: Tip[] = [];
  private confirmed = false;

  showTip(
    tip: string,
    greenBtnCall?: (() => void) | null,
    closeCall?: (() => void) | null,
    greenBtnText = '',
  ): void {
    this.tips.push({ tip, greenBtnCall, closeCall, greenBtnText });
    if (this.tips.length === 1) this.showNext();
  }

  confirm(): void {
    const [tip] = this.tips;
    if (!tip || this.confirmed) return;
    this.confirmed = true;
    this.hideView();
    tip.greenBtnCall?.();
  }

  override viewDidDisappear(): void {
    this.finish();
  }

  private showNext(): void {
    const [tip] = this.tips;
    if (!tip) return;
    this.showView(tip, (_, ok) => {
      if (!ok) this.finish();
    });
  }

  private finish(): void {
    const tip = this.tips.shift();
    const { confirmed } = this;
    this.confirmed = false;
    if (!confirmed) guarded('Closing a tip', () => tip?.closeCall?.());
    this.showNext();
  }
}
