import { type Column, fitsHalfColumn } from './strip-layout';
import type { StripView } from './strip-view';

type Columns = readonly Column<StripView>[];

/**
 * Assigns places to the views on the left of the order cards, so that none of them moves under the
 * player's thumb. A new view takes a free place or the next column. The strip's own buttons have
 * reserved places, which stay free while they are hidden. All places are assigned again when the
 * board opens.
 */
export class LeadingPlaces {
  private columns: Columns = [];

  /**
   * Returns the columns with the places of `views`, which must contain all visible views. If
   * `afresh` is true, the previous places are forgotten, and all views get new ones.
   */
  assignColumns(views: readonly StripView[], afresh: boolean): Columns {
    const kept = (view: StripView | null) =>
      view && (views.includes(view) || view.reservedRow) ? view : null;
    this.columns = afresh
      ? []
      : this.columns
          .map(([lower, upper]): Column<StripView> => [kept(lower), kept(upper)])
          .filter(([lower, upper]) => lower ?? upper);
    for (const view of views) this.columns = this.columnsAfterAdding(view);
    return this.columns;
  }

  /** Returns the columns as they will be when this view is visible, too. */
  columnsAfterAdding(view: StripView): Columns {
    const { columns } = this;
    if (columns.some((column) => column.includes(view))) return columns;
    const { reservedRow, node } = view;
    for (const [index, [lower, upper]] of columns.entries()) {
      if (!fitsHalfColumn(node) || (lower && !fitsHalfColumn(lower.node))) continue;
      if (!lower && reservedRow !== 'upper') return columns.with(index, [view, upper]);
      if (!upper && reservedRow !== 'lower') return columns.with(index, [lower, view]);
    }
    return [...columns, reservedRow === 'upper' ? [null, view] : [view, null]];
  }
}
