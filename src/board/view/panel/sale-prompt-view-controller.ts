import { registered } from '../../../engine';
import { BaseViewController } from '../../../ui';
import type { BaseItem } from '../../model/base-item';
import type { ItemOffer } from '../../model/item-offers';
import type { SalePromptView } from './sale-prompt-view';

export interface SaleQuestion {
  readonly item: BaseItem;
  readonly offer: ItemOffer;
  /** Called once, with false also when the player closes the question. */
  readonly answer: (isSure: boolean) => void;
}

/** Asks before something is sold that is wanted or hard to get, and before many diamonds are spent. */
@registered('SalePromptViewController')
export class SalePromptViewController extends BaseViewController<SalePromptView> {
  private isSure = false;

  confirm(): void {
    this.isSure = true;
    this.hideView();
  }

  override viewWillAppear(): void {
    this.isSure = false;
  }

  override viewDidDisappear(): void {
    this.view?.param.answer(this.isSure);
  }
}
