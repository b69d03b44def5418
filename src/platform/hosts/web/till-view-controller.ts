import { registered } from '../../../engine';
import { PromptAnswerViewController } from '../../../ui';
import type { PaymentAnswer } from '../../pay/ports';
import type { TillView } from './till-view';

@registered('TillViewController')
export class TillViewController extends PromptAnswerViewController<TillView, PaymentAnswer> {
  /** Whoever buys on a slow line has waited for the order already. */
  protected override onGameStart(): void {
    this.preloadAfterStart();
  }
}
