import { pick } from '../../../../core/collections';
import { registered } from '../../../../engine';
import { AnswerViewController } from '../../../../ui';
import { ItemHelper } from '../../../model/item-helper';
import type { CustomBoxItem } from '../../../model/item-kinds';
import { player } from '../../../model/ports';
import type { CustomBoxView } from './custom-box-view';

const CHOICES = 3;

/** Controls the window in which the player chooses an item from a box. */
@registered('CustomBoxViewController')
export class CustomBoxViewController extends AnswerViewController<CustomBoxView, string> {
  protected override onGameStart(): void {
    this.preloadAfterStart();
  }

  /**
   * Lets the player choose one of the items that the box offers, which are drawn and saved the
   * first time. Resolves to the item's id, or to null if the player closes the window without a
   * choice.
   */
  async chooseFromItem(box: CustomBoxItem): Promise<string | null> {
    if (this.isViewVisible) return null;
    // The selection is drawn only once, so that closing and opening the box doesn't give the player
    // other items.
    if (!box.hasShow) {
      const ids = ItemHelper.produceEntries(box.itemConfig).map(({ id }) => id);
      box.selectedItems = pick(ids, CHOICES);
      player.save();
    }
    return (await this.ask(box)) ?? null;
  }
}
