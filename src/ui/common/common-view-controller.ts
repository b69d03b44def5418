import { registered } from '../../engine';
import { QueuedViewController } from '../queued-view-controller';
import type { CommonView } from './common-view';

export interface Tip {
  readonly tip: string;
  readonly greenBtnCall?: (() => void) | null;
  readonly greenBtnText: string;
  readonly hasNoClose?: boolean;
}

/** Shows messages that need an answer before the game can continue, one after the other. */
@registered('CommonViewController')
export class CommonViewController extends QueuedViewController<CommonView> {
  protected override readonly isPrompt = true;
  private isConfirmed = false;

  /**
   * Loads the dialog early, because it often reports a lost network, and can't be loaded any more
   * once the network is lost.
   */
  protected override onGameStart(): void {
    this.preloadAfterStart();
  }

  /**
   * Shows a dialog, and calls exactly one of the two callbacks: `greenBtnCall` if the player taps
   * the green button, otherwise `closeCall`. `wasSeen` is false if the dialog couldn't be shown in
   * time.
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
