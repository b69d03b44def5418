import { registered } from '../../engine';
import { QueuedViewController } from '../queued-view-controller';
import type { CommonView } from './common-view';

export interface Tip {
  readonly tip: string;
  readonly greenBtnCall?: (() => void) | null;
  readonly greenBtnText: string;
  readonly hasNoClose?: boolean;
}

/** Tells the player what can't go on without an answer; one message after the other. */
@registered('CommonViewController')
export class CommonViewController extends QueuedViewController<CommonView> {
  protected override readonly isPrompt = true;
  private isConfirmed = false;

  /** What it tells of is often the network, which could not bring it then. */
  protected override onGameStart(): void {
    this.preloadAfterStart();
  }

  /**
   * Exactly one of the two calls is made; `closeCall` when the player closed the dialog, or when it
   * could not be shown soon, so that nobody has seen it.
   */
  showTip(
    tip: string,
    greenBtnCall?: (() => void) | null,
    closeCall?: ((wasSeen: boolean) => void) | null,
    greenBtnText = '',
    hasNoClose = false,
  ): void {
    this.enqueue({ tip, greenBtnCall, greenBtnText, hasNoClose }, (wasSeen) => {
      if (!this.isConfirmed) closeCall?.(wasSeen);
      this.isConfirmed = false;
    });
  }

  confirm(): void {
    if (!this.view || this.isConfirmed) return;
    const { greenBtnCall } = this.view.param;
    this.isConfirmed = true;
    this.hideView();
    greenBtnCall?.();
  }
}
