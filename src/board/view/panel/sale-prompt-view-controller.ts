import { registered } from '../../../engine';
import { BaseViewController } from '../../../ui';
import type { BaseItem } from '../../model/base-item';
import type { SalePromptView } from './sale-prompt-view';

export interface ItemQuestion {
  readonly item: BaseItem;
  /** Keys of the texts; the message may name the item. */
  readonly title: string;
  readonly message: string;
  /** In diamonds. */
  readonly price?: number;
  /** Called once, with false also when the player closes the question. */
  readonly answer: (isSure: boolean) => void;
}

/** Asks before something is done to an item that the player may regret, or that costs many diamonds. */
@registered('SalePromptViewController')
export class SalePromptViewController extends BaseViewController<SalePromptView> {
  private isSure = false;

  protected override onGameStart(): void {
    this.preloadAfterStart();
  }

  /** One at a time: another that is asked while the first still loads means no. */
  ask(question: ItemQuestion): void {
    if (this.isViewVisible) {
      question.answer(false);
      return;
    }
    this.showView(question, (_, ok) => {
      if (!ok) question.answer(false);
    });
  }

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
