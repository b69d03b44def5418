import { Entry } from '../../../../core/entry';
import { i18nLabel } from '../../../../core/i18n-label';
import { Node, Prefab, registered } from '../../../../engine';
import { BaseView } from '../../../../ui';
import { BoardController } from '../../../model/board-controller';
import { ItemHelper, type ItemRow } from '../../../model/item-helper';
import { player } from '../../../model/ports';
import { boardPorts } from '../../ports';
import { fitWindow } from '../fit-window';
import { ChainCells } from './chain-cells';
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
  private cells!: ChainCells;
  private sources!: ChainCells;
  private chain: ChainData | null = null;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/mergeline/prefabs';
  }

  protected override onInit(): void {
    const { cells, source_cells, merge_line_item: cell } = this.parts;
    this.cells = new ChainCells(this, cells, cell, (row) => this.onCellClick(row));
    this.sources = new ChainCells(this, source_cells, cell, ({ id }) =>
      this.viewController.showView(id),
    );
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
    this.sources.show(sources);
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
    this.cells.show(items, (row, index) => ({
      isTarget: row === target,
      leadsOn: (index + 1) % COLUMNS > 0 && index + 1 < items.length,
      bargain: boardPorts.bargainFor(row.id),
    }));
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
