import { registered } from '../../../engine';
import { PromptAnswerViewController } from '../../../ui';
import type { IosPurchaseView } from './ios-purchase-view';

/** Apple lets a mini-game take no money, so the player is shown the way out of the game. */
export interface IosGuide {
  readonly fen: number;
  /** By a link to paste into a browser, or in a conversation with the customer service. */
  readonly way: 'link' | 'service';
}

@registered('IosPurchaseViewController')
export class IosPurchaseViewController extends PromptAnswerViewController<IosPurchaseView, true> {}
