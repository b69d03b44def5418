import { Component } from '../scene/component';
import { defineLiveProperties } from '../scene/live-properties';
import type { Node } from '../scene/node';
import { registered } from '../scene/registry';

/**
 * Places the active children of its node in a row, in a column or in the rows of a grid. The scale
 * of a child is ignored, so that it can grow without moving the others. The places are updated at
 * the end of each frame in which something has changed, or at once by `updateLayout`. Disable the
 * layout to place the children by hand.
 */
@registered('Layout')
export class Layout extends Component {
  declare type: 'horizontal' | 'vertical' | 'grid';
  /** Number of columns of a grid; 0 for as many as fit. */
  declare columns: number;
  declare spacingX: number;
  declare spacingY: number;
  declare paddingTop: number;
  declare paddingRight: number;
  declare paddingBottom: number;
  declare paddingLeft: number;
  /** Alignment of the children if the node has more room than they need. */
  declare alignX: 'left' | 'center' | 'right';
  declare alignY: 'top' | 'center' | 'bottom';
  /**
   * Whether the node's size follows its content: the width of a row, or the height of a column or
   * grid.
   */
  declare resize: boolean;

  private changed = true;
  private readonly heard = new Set<Node>();

  override onEnable(): void {
    this.node.on('children-changed', this.markChanged, this);
    this.markChanged();
  }

  override onDisable(): void {
    this.node.offOwner(this);
    for (const child of this.heard) child.offOwner(this);
    this.heard.clear();
  }

  override onResize(): void {
    this.markChanged();
  }

  override lateUpdate(): void {
    if (this.changed) this.updateLayout();
  }

  /**
   * Marks this layout and the layouts around it as changed, so that all of them are updated in the
   * same frame.
   */
  markChanged(): void {
    if (this.changed) return;
    this.changed = true;
    this.node?.parent?.getComponent(Layout)?.markChanged();
  }

  updateLayout(): void {
    const children = this.node.children.filter((child) => child.active);
    for (const child of children) {
      const inner = child.getComponent(Layout);
      if (inner?.isRunning && inner.changed) inner.updateLayout();
    }
    if (this.isRunning) this.listenToChildren();
    this.placeChildren(children);
    this.changed = false;
  }

  private placeChildren(children: readonly Node[]): void {
    const { node, paddingTop, spacingX, spacingY } = this;
    const across = this.paddingLeft + this.paddingRight;
    const upright = paddingTop + this.paddingBottom;
    const rows = this.splitIntoRows(children, node.width - across);
    const width = Math.max(0, ...rows.map((row) => row.width));
    const height = rows.reduce((sum, row) => sum + row.height + spacingY, -spacingY);
    if (this.resize) {
      if (this.type === 'horizontal') node.width = width + across;
      else node.height = Math.max(height, 0) + upright;
    }

    const spare = node.height - upright - height;
    let top = (1 - node.anchorY) * node.height - paddingTop - spare * SHARES[this.alignY];
    for (const row of rows) {
      const free = node.width - across - row.width;
      let x = this.paddingLeft - node.anchorX * node.width + free * SHARES[this.alignX];
      for (const child of row.children) {
        const room = row.cell ?? child.width;
        const below = (row.height - child.height) * SHARES[this.alignY];
        child.setPosition(
          x + (room - child.width) / 2 + child.anchorX * child.width,
          top - below - (1 - child.anchorY) * child.height,
        );
        x += room + spacingX;
      }
      top -= row.height + spacingY;
    }
  }

  private splitIntoRows(children: readonly Node[], width: number): Row[] {
    const { spacingX } = this;
    const widest = Math.max(1, ...children.map((child) => child.width));
    const fitting = Math.floor((width + spacingX) / (widest + spacingX));
    const grid = this.columns > 0 ? this.columns : Math.max(fitting, 1);
    const columns = { horizontal: Math.max(children.length, 1), vertical: 1, grid }[this.type];
    const rows: Row[] = [];
    for (let i = 0; i < children.length; i += columns) {
      const held = children.slice(i, i + columns);
      const height = Math.max(...held.map((child) => child.height));
      // All rows of a grid are as wide as the first one, so that the columns line up.
      const row =
        this.type === 'grid'
          ? { cell: widest, width: (widest + spacingX) * (rows[0]?.children ?? held).length }
          : { cell: null, width: held.reduce((sum, child) => sum + child.width + spacingX, 0) };
      rows.push({ children: held, height, cell: row.cell, width: row.width - spacingX });
    }
    return rows;
  }

  private listenToChildren(): void {
    for (const child of this.heard) {
      if (child.parent === this.node) continue;
      child.offOwner(this);
      this.heard.delete(child);
    }
    for (const child of this.node.children) {
      if (this.heard.has(child)) continue;
      child.on('size-changed', this.markChanged, this).on('active-changed', this.markChanged, this);
      this.heard.add(child);
    }
  }
}

defineLiveProperties(Layout, 'markChanged', {
  type: 'horizontal',
  columns: 0,
  spacingX: 0,
  spacingY: 0,
  paddingTop: 0,
  paddingRight: 0,
  paddingBottom: 0,
  paddingLeft: 0,
  alignX: 'center',
  alignY: 'center',
  resize: false,
});

interface Row {
  readonly children: readonly Node[];
  readonly width: number;
  readonly height: number;
  /** Width of the space for each child. Null if each child takes only its own width. */
  readonly cell: number | null;
}

/** Share of the free space that lies before the children, for each alignment. */
const SHARES = { left: 0, top: 0, center: 0.5, right: 1, bottom: 1 };
