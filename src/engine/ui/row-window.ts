import type { ScrollView } from './scroll-view';

interface Rows {
  heightOf(index: number): number;
  /** The row came in sight, or its content has changed. */
  enter(index: number): void;
  /** May name a row that hadn't come yet. */
  leave(index: number): void;
}

/**
 * Which rows of a long vertical list are in sight: it sizes the scroll view's content for all rows
 * and tells which come and go, so that only those few need nodes.
 */
export class RowWindow {
  spacing = 0;
  /** Free room above the first and below the last row. */
  header = 0;
  footer = 0;

  /** Distance of each row's top from the content's, and one more for the end. */
  private tops: number[] = [0];
  private first = 0;
  /** The row after the last one in sight. */
  private end = 0;
  private busy = false;
  private stale = false;

  constructor(
    private readonly scroll: ScrollView,
    private readonly rows: Rows,
  ) {}

  get count(): number {
    return this.tops.length - 1;
  }

  /** The rows have other heights or contents: all in sight leave and come again. */
  reset(count: number): void {
    this.clear();
    let top = this.header;
    this.tops = [top];
    for (let index = 0; index < count; index++) {
      top += this.rows.heightOf(index) + this.spacing;
      this.tops.push(top);
    }
    const { content } = this.scroll;
    if (content) content.height = top - (count > 0 ? this.spacing : 0) + this.footer;
    this.update();
  }

  /** All rows leave. */
  clear(): void {
    const { first, end } = this;
    this.first = 0;
    this.end = 0;
    // Backwards, so that nodes kept on a stack come back to the rows that they had.
    for (let index = end - 1; index >= first; index--) this.rows.leave(index);
  }

  /** The list has moved or its window has another size. */
  update(): void {
    // A row that scrolls or resizes the list while it is built is heard afterwards.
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

  /** Distance of the row's top from the content's. */
  topOf(index: number): number {
    return this.tops[Math.min(Math.max(index, 0), this.count)] as number;
  }

  heightOf(index: number): number {
    return this.topOf(index + 1) - this.topOf(index) - this.spacing;
  }

  scrollTo(index: number, place: 'top' | 'center' = 'top', seconds = 0): void {
    const room = place === 'top' ? 0 : (this.scroll.window.height - this.heightOf(index)) / 2;
    this.scroll.scrollTo({ y: this.topOf(index) - room }, seconds);
  }

  private updateVisibleRows(): void {
    const seen = this.scroll.offset.y;
    const first = this.rowAt(seen - MARGIN);
    const end = this.count === 0 ? 0 : this.rowAt(seen + this.scroll.window.height + MARGIN) + 1;
    const { tops } = this;
    const old = { first: this.first, end: this.end };
    this.first = first;
    this.end = end;
    // First those that leave, so that their nodes serve again.
    for (let i = old.first; i < old.end; i++) if (i < first || i >= end) this.rows.leave(i);
    for (let i = first; i < end; i++) {
      if (i < old.first || i >= old.end) this.rows.enter(i);
      // That row gave the list other rows.
      if (this.tops !== tops) return;
    }
  }

  /** The row at that distance from the content's top; the nearest where there is none. */
  private rowAt(distance: number): number {
    let low = 0;
    let high = Math.max(this.count - 1, 0);
    while (low < high) {
      const middle = (low + high + 1) >> 1;
      if ((this.tops[middle] as number) <= distance) low = middle;
      else high = middle - 1;
    }
    return low;
  }
}

/** Rows stand ready a little beyond the edges, so that a fast fling shows no gap. */
const MARGIN = 60;
