import { pickRandom } from '../../../../core/collections';
import { registered } from '../../../../engine';
import { AnswerViewController } from '../../../../ui';
import { ItemHelper } from '../../../model/item-helper';
import type { CustomBoxItem } from '../../../model/item-kinds';
import { player } from '../../../model/ports';
import type { CustomBoxView } from './custom-box-view';

const CHOICES = 3;

/** Lets the player choose what a box gives. */
@registered('CustomBoxViewController')
export class CustomBoxViewController extends AnswerViewController<CustomBoxView, string> {
  protected override onGameStart(): void {
    this.preloadAfterStart();
  }

  /** Settles with the chosen item, or with null when the player leaves the box closed. */
  async chooseFromItem(box: CustomBoxItem): Promise<string | null> {
    if (this.isViewVisible) return null;
    // What it offers stays the same, however often it is opened and left.
    if (!box.hasShow) {
      const ids = ItemHelper.produceEntries(box.itemConfig).map(({ id }) => id);
      box.selectedItems = pickRandom(ids, CHOICES);
      player.save();
    }
    return (await this.ask(box)) ?? null;
  }
}
