/*
 * Lets the player compare the items drawn for a box and take one. Opening selects the first item,
 * tapping a cell selects another, and the button answers the controller with the current
 * selection. `selectItem` is the one place that changes the selection, so the stored id, the texts
 * and the marked cell stay in step.
 */
import { i18nLabel } from '../../../../core/i18n-label';
import { Node, Prefab, registered } from '../../../../engine';
import { BaseView, PLButton } from '../../../../ui';
import { ItemHelper } from '../../../model/item-helper';
import type { CustomBoxItem } from '../../../model/item-kinds';
import { ChainCells } from '../chain/chain-cells';
import type { CustomBoxViewController } from './custom-box-view-controller';

@registered('CustomBoxView')
export class CustomBoxView extends BaseView<CustomBoxItem> {
  declare viewController: CustomBoxViewController;

  private readonly parts = this.needs({
    choices: Node,
    about_name: i18nLabel,
    about: i18nLabel,
    take_btn: PLButton,
    merge_line_item: Prefab,
  });
  private cells!: ChainCells;
  private chosen = '';

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/mergeline/prefabs';
  }

  protected override onInit(): void {
    const { choices, merge_line_item } = this.parts;
    this.cells = new ChainCells(this, choices, merge_line_item, ({ id }) => this.selectItem(id));
    // Reads `chosen` at the moment of the tap, so the answer is the latest selection.
    this.parts.take_btn.onTouchEnd = () => this.viewController.closeWithAnswer(this.chosen);
  }

  protected override onOpen(box: CustomBoxItem): void {
    this.selectItem(box.selectedItems[0] ?? '');
  }

  private selectItem(itemId: string): void {
    const { about_name, about } = this.parts;
    this.chosen = itemId;
    const row = ItemHelper.itemConfigForId(itemId);
    about_name.string = row?.name ?? '';
    about.string = row?.describe ?? '';
    // Ids without a config are left out, so there may be fewer cells than drawn items.
    const rows = this.param.selectedItems.flatMap((id) => ItemHelper.itemConfigForId(id) ?? []);
    // Redraws the whole list, because the mark has to leave the old cell as well as appear on the
    // new one.
    this.cells.show(rows, ({ id }) => ({ face: 'open', isTarget: id === itemId }));
  }
}
