import { registered } from '../../../engine';
import { BaseViewController } from '../../../ui';
import type { BaseItem } from '../../model/base-item';
import type { SalePromptView } from './sale-prompt-view';

export interface ItemQuestion {
  readonly item: BaseItem;
  /** Text keys. The message may contain the item's name. */
  readonly title: string;
  readonly message: string;
  /** Price in diamonds. Missing if the question is about a sale or a merge. */
  readonly price?: number;
  /** Called once with the answer, which is false if the player closes the question. */
  readonly answer: (isSure: boolean) => void;
}

/** Asks the player before an action with an item that could be regretted or costs many diamonds. */
@registered('SalePromptViewController')
export class SalePromptViewController extends BaseViewController<SalePromptView> {
  private isSure = false;

  protected override onGameStart(): void {
    this.preloadAfterStart();
  }

  /**
   * Asks one question at a time. If another question is open or still loading, the answer is false
   * at once.
   */
  askAboutItem(question: ItemQuestion): void {
    if (this.isViewVisible) {
      question.answer(false);
      return;
    }
    this.showView(question, (_, ok) => {
      if (!ok) question.answer(false);
    });
  }

  closeWithYes(): void {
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
