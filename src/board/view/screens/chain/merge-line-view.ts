import { Entry } from '../../../../core/entry';
import { i18nLabel } from '../../../../core/i18n-label';
import { Node, Prefab, registered } from '../../../../engine';
import { BaseView } from '../../../../ui';
import { BoardController } from '../../../model/board-controller';
import { ItemHelper, type ItemRow } from '../../../model/item-helper';
import { player } from '../../../model/ports';
import { fitWindow } from '../fit-window';
import { screenPorts } from '../ports';
import { ChainCell, fillCells } from './chain-cell';
import { type ChainData, chainOf } from './chain-items';
import { MergeLineItemDetailViewController } from './merge-line-item-detail-view-controller';
import type { MergeLineViewController } from './merge-line-view-controller';

const COLUMNS = 4;
/** Height of the window without its things, of a row of them, and of the part below them. */
const FRAME = 196;
const ROW = 146;
const SOURCES = 184;

/** All things of a chain, what is known of them, and where they come from. */
@registered('MergeLineView')
export class MergeLineView extends BaseView<string | undefined> {
  declare viewController: MergeLineViewController;

  private readonly parts = this.needs({
    ...{ panel: Node, title: i18nLabel, cells: Node, about_name: i18nLabel, about: i18nLabel },
    ...{ sources: Node, source_cells: Node, merge_line_item: Prefab },
  });
  private readonly cells: ChainCell[] = [];
  private readonly sourceCells: ChainCell[] = [];
  private chain: ChainData | null = null;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/mergeline/prefabs';
  }

  protected override onInit(): void {
    // What the store sells for less changes with the day.
    this.loopCall(60, 60, () => this.isActive() && this.showChain());
  }

  protected override onOpen(itemId = this.viewController.preferItemId): void {
    const board = BoardController.getCurBoardData();
    this.chain = chainOf(itemId, board);
    if (!this.chain) return;
    const { title, items, target, sources } = this.chain;
    const { parts } = this;
    parts.title.string = title;
    this.showChain();
    fillCells(this.sourceCells, sources, () =>
      this.makeCell(parts.source_cells, ({ id }) => this.viewController.showView(id)),
    );
    parts.sources.active = sources.length > 0;
    this.explain(target);
    const rows = Math.ceil(items.length / COLUMNS);
    fitWindow(parts.panel, FRAME + rows * ROW + (sources.length > 0 ? SOURCES : 0));
    if (items.length === 1 && isProducer(target)) {
      this.delayCall(0.3, () => {
        if (this.viewController.isViewVisible && this.chain?.target === target) this.detail(target);
      });
    }
  }

  private showChain(): void {
    const { items = [], target } = this.chain ?? {};
    fillCells(
      this.cells,
      items,
      () => this.makeCell(this.parts.cells, (row) => this.onCellClick(row)),
      (row, index) => ({
        isTarget: row === target,
        leadsOn: (index + 1) % COLUMNS > 0 && index + 1 < items.length,
        bargain: screenPorts.bargainFor(row.id),
      }),
    );
  }

  private makeCell(parent: Node, onClick: (row: ItemRow) => void): ChainCell {
    const cell = this.addChildView(new ChainCell(onClick));
    const node = this.parts.merge_line_item.instantiate();
    parent.addChild(node);
    cell.bindNode(node);
    return cell;
  }

  private onCellClick(row: ItemRow): void {
    this.explain(row);
    const isSeen = row === this.chain?.target || player.hasDiscovered(row.id);
    if (isSeen && isProducer(row)) this.detail(row);
  }

  private explain(row: ItemRow): void {
    const isSeen = row === this.chain?.target || player.hasDiscovered(row.id);
    this.parts.about_name.string = isSeen ? row.name : 'chain_unknown';
    this.parts.about.string = isSeen ? row.describe : 'chain_unknown_about';
  }

  private detail({ id }: ItemRow): void {
    Entry.getController(MergeLineItemDetailViewController)?.showView(id);
  }
}

const isProducer = ({ isCreator }: ItemRow): boolean => ItemHelper.isProduceItemType(isCreator);
