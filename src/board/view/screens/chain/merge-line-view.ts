/*
 * Switches one window between two pages: the chain with its sources, and the products of a single
 * producer. `onOpen` stores the chain data that the cells, their faces and the descriptions are
 * worked out from, so it has to run before the pages have anything to show. Tapping a chain cell
 * describes the item and may turn to its products, while tapping a source opens the window again
 * for that item. Both pages go through `showPage`, which sets title, height and visibility
 * together.
 */
import { i18nLabel } from '../../../../core/i18n-label';
import { i18nManager } from '../../../../core/i18n-manager';
import { TickManager } from '../../../../core/tick-manager';
import { fade, fadeInNewContent, Label, Node, Prefab, registered } from '../../../../engine';
import { BaseView, PLButton } from '../../../../ui';
import { BoardController } from '../../../model/board-controller';
import { ItemHelper, type ItemRow } from '../../../model/item-helper';
import { player } from '../../../model/ports';
import { boardPorts } from '../../ports';
import { resizePanel } from '../resize-panel';
import type { ChainCellLook } from './chain-cell';
import { ChainCells, COLUMNS, cellsHeight } from './chain-cells';
import { type ChainData, chainDataFor } from './chain-items';
import { ItemDetail } from './item-detail';
import type { MergeLineViewController } from './merge-line-view-controller';

/**
 * Height of the window without the items of the chain. If the window also shows where these items
 * come from, `SOURCES_HEIGHT` is added.
 */
const FRAME_HEIGHT = 208;
const SOURCES_HEIGHT = 184;

/** Shows all items of a chain, what the player knows about them, and which producers make them. */
@registered('MergeLineView')
export class MergeLineView extends BaseView<string | undefined> {
  declare viewController: MergeLineViewController;

  private readonly parts = this.needs({
    panel: Node,
    title: i18nLabel,
    cells: Node,
    about_name: i18nLabel,
    about: i18nLabel,
    sources: Node,
    source_cells: Node,
    merge_line_item: Prefab,
    chain_page: Node,
    detail_page: Node,
    back_btn: PLButton,
    sale_btn: PLButton,
    sale_time: Label,
  });
  private cells!: ChainCells;
  private sources!: ChainCells;
  private detail!: ItemDetail;
  /**
   * Replaced on opening, and null if the item or its chain has no config. The rest of the view has
   * to cope with null, because the timer keeps running.
   */
  private chain: ChainData | null = null;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/mergeline/prefabs';
  }

  protected override onInit(): void {
    const { cells, source_cells, merge_line_item: cell } = this.parts;
    this.cells = new ChainCells(this, cells, cell, (row) => this.showDetails(row));
    this.sources = new ChainCells(this, source_cells, cell, ({ id }) =>
      this.viewController.showView(id),
    );
    this.detail = this.addChildView(new ItemDetail(cell));
    this.detail.bindNode(this.parts.detail_page);
    this.parts.back_btn.onTouchEnd = () => this.showChainPage();
    this.parts.sale_btn.onTouchEnd = () => {
      this.close();
      boardPorts.openBargains();
    };
    // The discounts of the store can end while the window is open.
    this.eachSecond(() => this.isActive() && this.showCellsAndDiscounts());
  }

  /**
   * The default is read at the moment of opening, so a changed `preferItemId` takes effect the
   * next time no id is given.
   */
  protected override onOpen(itemId = this.viewController.preferItemId): void {
    this.chain = chainDataFor(itemId, BoardController.getCurBoardData());
    if (!this.chain) return;
    const { target, items } = this.chain;
    this.showChainPage();
    // `showChainPage` doesn't touch the description, so it is set separately here. After the back
    // button it still describes the item chosen last.
    this.showDescription(target);
    // For a producer that the player has discovered, or that is alone in its chain, the window
    // begins with its products. A button leads back to the chain.
    const isAlone = items.length === 1;
    // A producer alone in its chain skips the discovery check, so its products are shown even if
    // the player hasn't discovered it.
    if (isProducer(target) && (isAlone || this.cellFace(target) === 'open')) {
      this.showProductsPage(target);
    }
  }

  private showChainPage(): void {
    if (!this.chain) return;
    const { title, items, sources } = this.chain;
    this.showCellsAndDiscounts();
    this.sources.show(sources, () => ({ face: 'source' }));
    this.parts.sources.active = sources.length > 0;
    // For example, 6 items fill 2 rows: 208 + 2 * 146 = 500, or 684 with sources.
    const height =
      FRAME_HEIGHT + cellsHeight(items.length) + (sources.length > 0 ? SOURCES_HEIGHT : 0);
    this.showPage(this.parts.chain_page, title, height);
  }

  private showProductsPage(row: ItemRow): void {
    // The height is an argument, so the detail page is already filled with the new item when
    // `showPage` makes it visible.
    this.showPage(this.parts.detail_page, row.name, this.detail.showItemAndGetWindowHeight(row));
  }

  private showPage(page: Node, titleKey: string, height: number): void {
    const { panel, title, chain_page, detail_page, back_btn } = this.parts;
    title.string = titleKey;
    chain_page.active = page === chain_page;
    // The back button belongs to the products page alone; the chain page has nothing to go back
    // to.
    detail_page.active = back_btn.node.active = page === detail_page;
    resizePanel(panel, height);
    fadeInNewContent(page);
  }

  private showCellsAndDiscounts(): void {
    // Without a chain the list is empty, which hides the existing cells and the sale button.
    const { items = [], target } = this.chain ?? {};
    this.cells.show(items, (row, index) => ({
      face: this.cellFace(row),
      isTarget: row === target,
      hasNextInRow: (index + 1) % COLUMNS > 0 && index + 1 < items.length,
      bargain: boardPorts.bargainLabelFor(row.id),
    }));
    const { sale_btn, sale_time } = this.parts;
    const hasBargain = items.some(({ id }) => boardPorts.bargainLabelFor(id));
    fade(sale_btn.node, hasBargain);
    if (!hasBargain) return;
    const left = TickManager.formatTimeWithoutUnit(boardPorts.bargainSecondsLeft());
    sale_time.string = i18nManager.getLabel('chain_sale', [left]);
  }

  /**
   * Returns how an item is shown. If the player hasn't discovered it, it is "locked" before the
   * item for which the window was opened, and "hidden" after it.
   */
  private cellFace(row: ItemRow): ChainCellLook['face'] {
    // The order of the checks matters, as discovery wins over being the target. With an
    // undiscovered target of level 5, an undiscovered item of level 3 is locked and one of level 7
    // is hidden. Another item of the target's own level would be hidden too.
    const target = this.chain?.target;
    if (player.hasDiscovered(row.id)) return 'open';
    if (row === target) return 'wanted';
    return target && row.lv < target.lv ? 'locked' : 'hidden';
  }

  private showDetails(row: ItemRow): void {
    const face = this.cellFace(row);
    this.showDescription(row);
    // Locked and hidden producers get a description but don't reveal their products. The mark
    // stays on the original target, because `chain` doesn't change.
    if (isProducer(row) && (face === 'open' || face === 'wanted')) this.showProductsPage(row);
  }

  private showDescription(row: ItemRow): void {
    // Only a hidden item keeps its name secret; wanted and locked ones show their real name and
    // text.
    const isHidden = this.cellFace(row) === 'hidden';
    // True if some item of this chain merges into this one. Otherwise the hint mustn't suggest
    // merging, so it uses the other text.
    const isMerged = this.chain?.items.some(({ mergeTarget }) => mergeTarget === row.id);
    const secret = isMerged ? 'chain_unknown_about' : 'atlas_unknown';
    this.parts.about_name.string = isHidden ? 'chain_unknown' : row.name;
    this.parts.about.string = isHidden ? secret : row.describe;
  }
}

const isProducer = ({ isCreator }: ItemRow): boolean => ItemHelper.isProduceItemType(isCreator);
