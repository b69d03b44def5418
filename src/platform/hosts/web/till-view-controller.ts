import { registered } from '../../../engine';
import { PromptAnswerViewController } from '../../../ui';
import type { PaymentAnswer } from '../../pay/ports';
import type { TillView } from './till-view';

@registered('TillViewController')
export class TillViewController extends PromptAnswerViewController<TillView, PaymentAnswer> {
  /**
   * Loads the payment window in advance. On a slow network, the buyer has already waited for the
   * order, and shouldn't wait for the window as well.
   */
  protected override onGameStart(): void {
    this.preloadAfterStart();
  }
}
