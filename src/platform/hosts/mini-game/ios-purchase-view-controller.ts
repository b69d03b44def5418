import { registered } from '../../../engine';
import { PromptAnswerViewController } from '../../../ui';
import type { IosPurchaseView } from './ios-purchase-view';

/**
 * Instructions for a payment outside the game, because Apple doesn't allow mini-games to take
 * money.
 */
export interface IosGuide {
  readonly fen: number;
  /**
   * `link`: the player pastes a link into a browser. `service`: they pay in a conversation with the
   * customer service.
   */
  readonly way: 'link' | 'service';
}

@registered('IosPurchaseViewController')
export class IosPurchaseViewController extends PromptAnswerViewController<IosPurchaseView, true> {}
