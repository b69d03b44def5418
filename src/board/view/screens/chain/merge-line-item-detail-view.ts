/*
 * Fills a window with one item's name, description, picture, yield and products, looked up from
 * the item id it is opened with. The cell list is created once in `onInit` and filled again on
 * later openings, and the window's height follows the number of products.
 */
import { formatActivityButtonTime } from '../../../../core/durations';
import { i18nLabel } from '../../../../core/i18n-label';
import { Node, Prefab, registered, Sprite } from '../../../../engine';
import { BaseView } from '../../../../ui';
import { ItemHelper } from '../../../model/item-helper';
import { withItemFrame } from '../../../model/item-sprites';
import { fitWindow } from '../fit-window';
import { ChainCells } from './chain-cells';
import { productsOf } from './chain-items';

const COLUMNS = 4;
const FRAME = 324;
const ROW = 146;
/** More would be a list to study. */
const MOST = 12;

@registered('MergeLineItemDetailView')
export class MergeLineItemDetailView extends BaseView<string> {
  private readonly parts = this.needs({
    ...{ panel: Node, title: i18nLabel, item_icon: Sprite, about: i18nLabel, store: i18nLabel },
    ...{ cells: Node, merge_line_item: Prefab },
  });
  private cells!: ChainCells;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/mergeline/prefabs';
  }

  protected override onInit(): void {
    this.cells = new ChainCells(this, this.parts.cells, this.parts.merge_line_item);
  }

  protected override onOpen(itemId: string): void {
    const { panel, title, item_icon, about, store } = this.parts;
    const row = ItemHelper.itemConfigForId(itemId);
    // An id without a config leaves the previous texts, cells and height as they were.
    if (!row) return;
    title.string = row.name;
    about.string = row.describe;
    const { outPut, storeNum, cdTime } = row;
    store.node.active = cdTime > 0;
    // A `storeNum` of 0 still counts as one batch: `outPut` 3 gives 3 with `storeNum` 0, and 6
    // with `storeNum` 2.
    store.params = [outPut * Math.max(1, storeNum), formatActivityButtonTime(cdTime)];
    withItemFrame(itemId, (frame) => {
      // The frame may arrive after the window was opened for another item, whose picture it would
      // then replace.
      if (this.param === itemId) item_icon.frame = frame;
    });
    const products = productsOf(row).slice(0, MOST);
    this.cells.show(products);
    // Incomplete rows take full height: 6 products need 2 rows, so 324 + 2 * 146 = 616.
    fitWindow(panel, FRAME + Math.ceil(products.length / COLUMNS) * ROW);
  }
}
