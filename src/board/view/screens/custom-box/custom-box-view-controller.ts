import { pick } from '../../../../core/collections';
import { registered } from '../../../../engine';
import { BaseViewController } from '../../../../ui';
import { ItemHelper } from '../../../model/item-helper';
import type { CustomBoxItem } from '../../../model/item-kinds';
import { player } from '../../../model/ports';
import type { CustomBoxView } from './custom-box-view';

const CHOICES = 3;

/** Lets the player choose what a box gives. */
@registered('CustomBoxViewController')
export class CustomBoxViewController extends BaseViewController<CustomBoxView> {
  private answer: ((itemId: string | null) => void) | null = null;
  private chosen: string | null = null;

  protected override onGameStart(): void {
    this.loadAfterStart();
  }

  /**
   * Settles with what was chosen, or with nothing when the player leaves the box closed, or has another
   * one to choose from.
   */
  chooseFromItem(box: CustomBoxItem): Promise<string | null> {
    if (this.isViewVisible) return Promise.resolve(null);
    // What it offers stays the same, however often it is opened and left.
    if (!box.hasShow) {
      const ids = ItemHelper.produceEntries(box.itemConfig).map(({ id }) => id);
      box.selectedItems = pick(ids, CHOICES);
      player.save();
    }
    this.finish();
    return new Promise((resolve) => {
      this.answer = resolve;
      this.showView(box, (_, ok) => {
        if (!ok) this.finish();
      });
    });
  }

  take(itemId: string): void {
    this.chosen = itemId;
    this.hideView();
  }

  override viewDidDisappear(): void {
    this.finish();
  }

  private finish(): void {
    const { answer, chosen } = this;
    this.answer = null;
    this.chosen = null;
    answer?.(chosen);
  }
}
