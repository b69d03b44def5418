import type { ScrollView } from './scroll-view';

interface Rows {
  heightOf(index: number): number;
  /** Called when a row has become visible, or when its content has changed. */
  enter(index: number): void;
  /** Called when a row is no longer visible. `enter` may not have been called for it yet. */
  leave(index: number): void;
}

/**
 * Finds out which rows of a long vertical list are visible, so that only these need nodes. It also
 * gives the scroll view's content the height of all rows together.
 */
export class RowWindow {
  spacing = 0;
  /** Free space above the first row. `footer` is the free space below the last row. */
  header = 0;
  footer = 0;

  /**
   * Distance of each row's top from the top of the content. The last entry is the position after
   * the last row.
   */
  private tops: number[] = [0];
  private first = 0;
  /** Index after the last visible row. */
  private end = 0;
  private busy = false;
  private stale = false;

  constructor(
    private readonly scroll: ScrollView,
    private readonly rows: Rows,
  ) {}

  get totalRows(): number {
    return this.tops.length - 1;
  }

  /**
   * Must be called when the number of rows, their heights or their contents have changed. `leave`
   * and then `enter` are called again for all visible rows.
   */
  rebuildRows(rowCount: number): void {
    this.releaseAllRows();
    let top = this.header;
    this.tops = [top];
    for (let index = 0; index < rowCount; index++) {
      top += this.rows.heightOf(index) + this.spacing;
      this.tops.push(top);
    }
    const { content } = this.scroll;
    if (content) content.height = top - (rowCount > 0 ? this.spacing : 0) + this.footer;
    this.update();
  }

  releaseAllRows(): void {
    const { first, end } = this;
    this.first = 0;
    this.end = 0;
    // Releases the rows in reverse order, so that each row gets its old node back if the free nodes
    // are kept on a stack.
    for (let index = end - 1; index >= first; index--) this.rows.leave(index);
  }

  /** Must be called when the list was scrolled or its window was resized. */
  update(): void {
    // A row may scroll or resize the list while it is being built. Then the rows are updated once
    // more afterwards.
    this.stale = true;
    if (this.busy) return;
    this.busy = true;
    try {
      while (this.stale) {
        this.stale = false;
        this.updateVisibleRows();
      }
    } finally {
      this.busy = false;
    }
  }

  /** Returns the distance of the row's top from the top of the content. */
  rowTop(index: number): number {
    return this.tops[Math.min(Math.max(index, 0), this.totalRows)] as number;
  }

  rowHeight(index: number): number {
    return this.rowTop(index + 1) - this.rowTop(index) - this.spacing;
  }

  scrollTo(index: number, place: 'top' | 'center' = 'top', seconds = 0): void {
    const room = place === 'top' ? 0 : (this.scroll.window.height - this.rowHeight(index)) / 2;
    this.scroll.scrollTo({ y: this.rowTop(index) - room }, seconds);
  }

  private updateVisibleRows(): void {
    const seen = this.scroll.offset.y;
    const first = this.rowAt(seen - MARGIN);
    const end =
      this.totalRows === 0 ? 0 : this.rowAt(seen + this.scroll.window.height + MARGIN) + 1;
    const { tops } = this;
    const old = { first: this.first, end: this.end };
    this.first = first;
    this.end = end;
    // First lets rows leave, so that their nodes can be used again.
    for (let i = old.first; i < old.end; i++) if (i < first || i >= end) this.rows.leave(i);
    for (let i = first; i < end; i++) {
      if (i < old.first || i >= old.end) this.rows.enter(i);
      // The row that has just entered may have given the list other rows. Then `end` is out of
      // date, so this update stops.
      if (this.tops !== tops) return;
    }
  }

  /**
   * Returns the row at this distance from the top of the content, or the nearest one if there is
   * none.
   */
  private rowAt(distance: number): number {
    let low = 0;
    let high = Math.max(this.totalRows - 1, 0);
    while (low < high) {
      const middle = (low + high + 1) >> 1;
      if ((this.tops[middle] as number) <= distance) low = middle;
      else high = middle - 1;
    }
    return low;
  }
}

/**
 * Distance from the visible area, in design units, at which rows are already shown, so that a fast
 * fling leaves no gap.
 */
const MARGIN = 60;
