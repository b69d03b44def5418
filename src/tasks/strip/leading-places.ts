import { type Column, isSmall } from './strip-layout';
import type { StripView } from './strip-view';

type Columns = readonly Column<StripView>[];

/**
 * Which places the views before the orders have. Whatever comes and goes, none of them moves under
 * a thumb: a new one takes a free place or the next column, and the strip's own buttons find theirs
 * free when they come back. They line up anew when the board is opened.
 */
export class LeadingPlaces {
  private columns: Columns = [];

  /** `views` are those that show now. */
  assign(views: readonly StripView[], afresh: boolean): Columns {
    const kept = (view: StripView | null) =>
      view && (views.includes(view) || view.reservedRow) ? view : null;
    this.columns = afresh
      ? []
      : this.columns
          .map(([lower, upper]): Column<StripView> => [kept(lower), kept(upper)])
          .filter(([lower, upper]) => lower ?? upper);
    for (const view of views) this.columns = this.columnsWith(view);
    return this.columns;
  }

  /** As they will be when this view shows, too. */
  columnsWith(view: StripView): Columns {
    const { columns } = this;
    if (columns.some((column) => column.includes(view))) return columns;
    const { reservedRow, node } = view;
    for (const [index, [lower, upper]] of columns.entries()) {
      if (!isSmall(node) || (lower && !isSmall(lower.node))) continue;
      if (!lower && reservedRow !== 'upper') return columns.with(index, [view, upper]);
      if (!upper && reservedRow !== 'lower') return columns.with(index, [lower, view]);
    }
    return [...columns, reservedRow === 'upper' ? [null, view] : [view, null]];
  }
}
