import { callSafely } from '../base/errors';
import { Component } from '../scene/component';
import type { Node } from '../scene/node';
import { registered } from '../scene/registry';
import { RowWindow } from './row-window';
import { ScrollView } from './scroll-view';

/** Creates nodes, for example from a prefab. */
export interface NodeSource {
  instantiate(): Node;
}

/**
 * A long list in the scroll view of its node. Only the visible rows have nodes. When a row leaves
 * the view, its node is filled again for another row.
 */
@registered('ListView')
export class ListView extends Component {
  /** Creates the nodes for the rows. */
  itemPrefab: NodeSource | null = null;
  spacing = 0;
  /**
   * `header` is the free space above the first row, and `footer` is the free space below the last
   * row.
   */
  header = 0;
  footer = 0;
  /** Returns the height of each row. If it isn't set, all rows are as high as the prefab. */
  itemHeight: ((index: number) => number) | null = null;

  private fill: ((item: Node, index: number) => void) | null = null;
  private rows: RowWindow | null = null;
  private readonly shown = new Map<number, Node>();
  private readonly spare: Node[] = [];
  private wanted = 0;
  private height = 0;

  /**
   * Sets the function that fills a row's node. It is called for each row that becomes visible, and
   * for all visible rows after `numItems` was set.
   */
  setItemRenderEvent(fill: (item: Node, index: number) => void): void {
    this.fill = fill;
  }

  get numItems(): number {
    return this.wanted;
  }
  /** Number of rows. Setting it fills all visible rows again, even if the number stays the same. */
  set numItems(count: number) {
    this.wanted = count;
    const { rows } = this;
    if (!rows) return;
    rows.spacing = this.spacing;
    rows.header = this.header;
    rows.footer = this.footer;
    rows.rebuildRows(count);
    this.hideSpareNodes();
  }

  /** The nodes of the visible rows, by the rows' indexes. */
  get visibleItems(): ReadonlyMap<number, Node> {
    return this.shown;
  }

  scrollToIndex(index: number, seconds = 0, place: 'top' | 'center' = 'top'): void {
    this.rows?.scrollTo(index, place, seconds);
  }

  private get scroll(): ScrollView {
    return this.node.component(ScrollView);
  }

  override onLoad(): void {
    this.rows = new RowWindow(this.scroll, {
      heightOf: (index) => this.itemHeight?.(index) ?? this.prefabHeight(),
      enter: (index) => this.showRow(index),
      leave: (index) => this.recycleRow(index),
    });
  }

  override onEnable(): void {
    this.node.on('scrolling', this.updateRows, this).on('size-changed', this.updateRows, this);
    if (this.rows?.totalRows === this.wanted) this.updateRows();
    else this.numItems = this.wanted;
  }

  override onDisable(): void {
    this.node.offOwner(this);
  }

  override onDestroy(): void {
    for (const item of this.spare) item.destroy();
  }

  private updateRows(): void {
    this.rows?.update();
    this.hideSpareNodes();
  }

  private showRow(index: number): void {
    const { content } = this.scroll;
    const item = this.spare.pop() ?? this.createItem();
    if (!item || !content || !this.rows) return;
    this.shown.set(index, item);
    if (item.parent !== content) item.parent = content;
    item.active = true;
    const top = (1 - content.anchorY) * content.height - this.rows.rowTop(index);
    item.y = top - (1 - item.anchorY) * item.height;
    this.fillRow(item, index);
  }

  private recycleRow(index: number): void {
    const item = this.shown.get(index);
    if (!item) return;
    this.shown.delete(index);
    if (item.isValid) this.spare.push(item);
  }

  /**
   * Deactivates the nodes that no row needs. Called only after all rows are updated, so that a node
   * that another row reuses isn't deactivated and activated again.
   */
  private hideSpareNodes(): void {
    for (const item of this.spare) item.active = false;
  }

  private fillRow(item: Node, index: number): void {
    callSafely(`Row ${index} of "${this.node.name}"`, () => this.fill?.(item, index));
  }

  private createItem(): Node | null {
    return this.itemPrefab?.instantiate() ?? null;
  }

  private prefabHeight(): number {
    if (this.height === 0) {
      const item = this.createItem();
      if (!item) return 0;
      this.height = item.height;
      this.spare.push(item);
    }
    return this.height;
  }
}
