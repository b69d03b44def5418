import type { Point, Size } from '../../engine';

/** Space at both ends of the strip, and between neighbouring columns. */
const MARGIN = 12;
const GAP = 8;

/**
 * Two views that are at most this high share a column, one above the other. `LOWER` and `UPPER` are
 * their y positions.
 */
const HALF_HEIGHT = 124;
const LOWER = -68;
const UPPER = 56;

export const fitsHalfColumn = ({ height }: Size): boolean => height <= HALF_HEIGHT;

/** A column with one high view, or with up to two small ones. */
export type Column<T> = readonly [lower: T | null, upper: T | null];

export interface StripContent {
  readonly leading: readonly Column<Size>[];
  readonly cards: readonly Size[];
  readonly trailing: readonly Size[];
}

/**
 * Positions of the middle of each part. x begins at the left end of the strip, y in the middle of
 * its height.
 */
export interface StripLayout {
  readonly leading: readonly Column<Point>[];
  readonly cards: readonly Point[];
  readonly trailing: readonly Point[];
  /** x at which the leading views end. The cards begin there or further to the right. */
  readonly leadingWidth: number;
  /** Width of the whole strip, which is at least the width of the window. */
  readonly width: number;
}

/**
 * Returns the positions of all parts. A few cards are centred between the views. Many cards make
 * the strip wider than the window, so that it scrolls.
 */
export function layOutStrip(content: StripContent, windowWidth: number): StripLayout {
  const trailing = pairUp(content.trailing);
  const leadingWidth = MARGIN + widthOf(content.leading);
  const cardsWidth = content.cards.reduce((sum, { width }) => sum + width + GAP, 0);
  const needed = leadingWidth + cardsWidth + widthOf(trailing) - GAP + MARGIN;
  const spare = Math.max(0, windowWidth - needed);
  let left = leadingWidth + spare / 2;
  return {
    leading: placesOf(content.leading, MARGIN),
    cards: content.cards.map(({ width }) => {
      left += width + GAP;
      return { x: left - GAP - width / 2, y: 0 };
    }),
    trailing: placesOf(trailing, leadingWidth + cardsWidth + spare)
      .flat()
      .filter((place) => place !== null),
    leadingWidth,
    width: needed + spare,
  };
}

/**
 * Returns the x position of each view, changed so that no view extends beyond the right edge of the
 * window, which is at `right`. Views that don't fit move left, and push the views before them to
 * the left as well.
 */
export function positionsInsideWindow(
  views: readonly { x: number; width: number }[],
  right: number,
): number[] {
  let edge = right - MARGIN;
  return views
    .toReversed()
    .map(({ x, width }) => {
      const pinned = Math.min(x, edge - width / 2);
      edge = pinned - width / 2 - GAP;
      return pinned;
    })
    .reverse();
}

/**
 * Arranges small views in pairs. The lower place of a pair is filled first, because it is nearer to
 * the thumb.
 */
function pairUp(parts: readonly Size[]): Column<Size>[] {
  const columns: Column<Size>[] = [];
  for (let index = 0; index < parts.length; index++) {
    const [lower = null, upper = null] = parts.slice(index, index + 2);
    const isPair = lower && upper && fitsHalfColumn(lower) && fitsHalfColumn(upper);
    columns.push([lower, isPair ? upper : null]);
    if (isPair) index++;
  }
  return columns;
}

const columnWidth = (column: Column<Size>): number =>
  Math.max(...column.map((part) => part?.width ?? 0));

const widthOf = (columns: readonly Column<Size>[]): number =>
  columns.reduce((sum, column) => sum + columnWidth(column) + GAP, 0);

function placesOf(columns: readonly Column<Size>[], from: number): Column<Point>[] {
  let left = from;
  return columns.map((column) => {
    const [lower, upper] = column;
    const width = columnWidth(column);
    const x = left + width / 2;
    left += width + GAP;
    return [lower && { x, y: fitsHalfColumn(lower) ? LOWER : 0 }, upper && { x, y: UPPER }];
  });
}
