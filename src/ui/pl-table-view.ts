import { Component, callSafely, Node, RowWindow, registered, ScrollView } from '../engine';
import type { TableViewCell } from './table-view-cell';

export interface TableViewDataSource {
  /** Number of layers, 1 by default. Layer 0 lies below all others. */
  tableViewNumberOfLayers?(table: PLTableView): number;
  tableViewNumberOfCells(table: PLTableView): number;
  tableViewHeightForCellAtIndex(table: PLTableView, index: number): number;
  /** Must take the cell from `dequeueReusableCellAt` and fill it with the data of the row. */
  tableViewCellAtIndexInLayer(table: PLTableView, index: number, layer: number): TableViewCell;
}

interface Layer {
  readonly container: Node;
  readonly shown: Map<number, TableViewCell>;
  readonly spare: TableViewCell[];
}

/**
 * A long list in the scroll view of the same node. It has cells only for the visible rows. A row
 * has one cell on each layer, and the cells of a layer are drawn together: for example all
 * backgrounds, then all pictures, then all texts. So a screen full of cards needs only a few draw
 * calls.
 *
 *     table.dataSource = this;
 *     table.init();
 *     table.reload();
 */
@registered('PLTableView')
export class PLTableView extends Component {
  dataSource: TableViewDataSource | null = null;

  private readonly layers: Layer[] = [];
  private rows: RowWindow | null = null;

  /**
   * Prepares the table for its data source. Must be called again if the number of layers changes.
   */
  init(): void {
    this.recycleAllCells();
    this.rows ??= new RowWindow(this.node.component(ScrollView), {
      heightOf: (index) => this.dataSource?.tableViewHeightForCellAtIndex(this, index) ?? 0,
      enter: (index) => this.showRow(index),
      leave: (index) => this.recycleRow(index),
    });
    const count = this.dataSource?.tableViewNumberOfLayers?.(this) ?? 1;
    while (this.layers.length < count) this.addLayer();
    for (const { container } of this.layers.splice(count)) container.destroy();
  }

  /** Reads the data again, and fills all visible rows with it. */
  reload(): void {
    this.rows?.rebuildRows(this.dataSource?.tableViewNumberOfCells(this) ?? 0);
    this.hideSpareCells();
  }

  recycleAllCells(): void {
    this.rows?.releaseAllRows();
    this.hideSpareCells();
  }

  /**
   * Returns a cell for this row and layer. If possible, it is the cell that showed the row before,
   * otherwise another unused cell, or a new one that `make` creates. Without `make`, the result is
   * null if no cell is unused.
   */
  dequeueReusableCellAt<T extends TableViewCell>(index: number, layer: number, make: () => T): T;
  dequeueReusableCellAt<T extends TableViewCell>(index: number, layer: number): T | null;
  dequeueReusableCellAt(
    index: number,
    layer: number,
    make?: () => TableViewCell,
  ): TableViewCell | null {
    const spare = this.layers[layer]?.spare ?? [];
    const same = spare.findIndex((cell) => cell.index === index);
    const [kept] = spare.splice(same >= 0 ? same : spare.length - 1, 1);
    const cell = kept ?? make?.() ?? null;
    cell?.prepareForReuse();
    return cell;
  }

  // ---- cells, which exist only for visible rows ----

  /** The parent nodes of the cells: one node for each layer. */
  get containers(): readonly Node[] {
    return this.layers.map(({ container }) => container);
  }

  cellAtIndex(index: number, layer = 0): TableViewCell | null {
    return this.layers[layer]?.shown.get(index) ?? null;
  }

  allCellsAtIndex(index: number): TableViewCell[] | null {
    const cells = this.layers.flatMap(({ shown }) => shown.get(index) ?? []);
    return cells.length > 0 ? cells : null;
  }

  cellsAtLayer(layer: number): TableViewCell[] {
    return [...(this.layers[layer]?.shown.values() ?? [])];
  }

  // ---- scrolling ----

  scrollToIndex(index: number, seconds = 0): void {
    this.rows?.scrollTo(index, 'top', seconds);
  }

  scrollToIndexCenter(index: number, seconds = 0): void {
    this.rows?.scrollTo(index, 'center', seconds);
  }

  override onEnable(): void {
    this.node
      .on('scrolling', this.updateVisibleRows, this)
      .on('size-changed', this.updateVisibleRows, this);
    this.updateVisibleRows();
  }

  override onDisable(): void {
    this.node.offOwner(this);
  }

  private updateVisibleRows(): void {
    this.rows?.update();
    this.hideSpareCells();
  }

  private showRow(index: number): void {
    callSafely(`Row ${index} of "${this.node.name}"`, () => {
      for (const [layer, { container, shown }] of this.layers.entries()) {
        const cell = this.dataSource?.tableViewCellAtIndexInLayer(this, index, layer);
        if (!cell) continue;
        cell.index = index;
        shown.set(index, cell);
        this.centerInRow(cell.content, index);
        if (cell.content.parent !== container) container.addChild(cell.content);
        cell.content.active = true;
      }
    });
  }

  private recycleRow(index: number): void {
    for (const { shown, spare } of this.layers) {
      const cell = shown.get(index);
      if (cell) spare.push(cell);
      shown.delete(index);
    }
  }

  private centerInRow(node: Node, row: number): void {
    const { rows } = this;
    if (!rows) return;
    const middle = -rows.rowTop(row) - rows.rowHeight(row) / 2;
    node.setPosition(
      (node.anchorX - 0.5) * node.width,
      middle + (node.anchorY - 0.5) * node.height,
    );
  }

  /**
   * Hides the cells that are unused after an update. Hiding them earlier would switch reused cells
   * off and on again.
   */
  private hideSpareCells(): void {
    for (const { spare } of this.layers) for (const cell of spare) cell.content.active = false;
  }

  /**
   * Adds a layer for cells. Its origin is in the middle of the content's upper edge, so that no
   * cell has to move when rows are added.
   */
  private addLayer(): void {
    const { content } = this.node.component(ScrollView);
    if (!content) throw new Error(`The scroll view "${this.node.name}" has no content.`);
    const container = new Node(`layer ${this.layers.length}`);
    const settle = () =>
      container.setPosition(
        (0.5 - content.anchorX) * content.width,
        (1 - content.anchorY) * content.height,
      );
    content.on('size-changed', settle, container);
    container.on('destroyed', () => content.offOwner(container));
    settle();
    content.addChild(container);
    this.layers.push({ container, shown: new Map(), spare: [] });
  }
}
