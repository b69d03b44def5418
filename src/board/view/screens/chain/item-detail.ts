import { i18nLabel } from '../../../../core/i18n-label';
import { Node, type Prefab, Sprite } from '../../../../engine';
import { ChildView } from '../../../../ui';
import { ItemType, MAX_RECOVER_INCREASE_COUNT } from '../../../model/item-define';
import type { ItemRow } from '../../../model/item-helper';
import { showItem } from '../../../model/item-sprites';
import { durationWords } from '../../duration-words';
import { ChainCells, cellsHeight } from './chain-cells';
import { possibleProducts } from './chain-items';

/** Height of the window without the list of products. */
const FRAME_HEIGHT = 328;

/** Part of a window that shows what a producer or a box can give. */
export class ItemDetail extends ChildView {
  private readonly parts = this.needs({
    item_icon: Sprite,
    describe: i18nLabel,
    store: i18nLabel,
    products: Node,
  });
  private cells!: ChainCells;

  constructor(private readonly cellPrefab: Prefab) {
    super();
  }

  protected override onInit(): void {
    this.cells = new ChainCells(this, this.parts.products, this.cellPrefab);
  }

  showItemAndGetWindowHeight(row: ItemRow): number {
    const { item_icon, describe, store } = this.parts;
    const { outPut, storeNum, cdTime, cdupTime, isCreator } = row;
    describe.string = row.describe;
    store.node.active = cdTime > 0;
    store.string = isCreator === ItemType.BoxProduce ? 'chain_box' : 'chain_store';
    // Refills take longest for a new producer, and after several refills on the same day. The next
    // day they are short again.
    const longest = cdTime + MAX_RECOVER_INCREASE_COUNT * cdupTime;
    store.params = [outPut * Math.max(1, storeNum), durationWords(cdTime), durationWords(longest)];
    showItem(item_icon, row.id);
    const products = possibleProducts(row);
    this.cells.show(products, () => ({ face: 'open' }));
    return FRAME_HEIGHT + cellsHeight(products.length);
  }
}
