import type { Point, Size } from '../../engine';

/** From the ends of the strip, and between neighbouring columns. */
const MARGIN = 12;
const GAP = 8;

/** Views up to this height stand two to a column, at these heights. */
const HALF_HEIGHT = 124;
const LOWER = -68;
const UPPER = 56;

export const isSmall = ({ height }: Size): boolean => height <= HALF_HEIGHT;

/** One high view, or up to two small ones. */
export type Column<T> = readonly [lower: T | null, upper: T | null];

export interface StripContent {
  readonly leading: readonly Column<Size>[];
  readonly cards: readonly Size[];
  readonly trailing: readonly Size[];
}

/** The middle of each part, from the left end and the middle height of the strip. */
export interface StripLayout {
  readonly leading: readonly Column<Point>[];
  readonly cards: readonly Point[];
  readonly trailing: readonly Point[];
  /** Where the cards may begin. */
  readonly leadingWidth: number;
  /** Never less than the window's. */
  readonly width: number;
}

/** Few cards stand in the middle of the room between the views; many make the strip scroll. */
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

/** Keeps these trailing views left of `right`, side by side. Returns the x of each. */
export function pinInside(views: readonly { x: number; width: number }[], right: number): number[] {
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

/** The lower place fills first: it is nearer to the thumb. */
function pairUp(parts: readonly Size[]): Column<Size>[] {
  const columns: Column<Size>[] = [];
  for (let index = 0; index < parts.length; index++) {
    const [lower = null, upper = null] = parts.slice(index, index + 2);
    const isPair = lower && upper && isSmall(lower) && isSmall(upper);
    columns.push([lower, isPair ? upper : null]);
    if (isPair) index++;
  }
  return columns;
}

const columnWidth = (column: Column<Size>): number =>
  Math.max(...column.map((part) => part?.width ?? 0));

/** With a gap after each column. */
const widthOf = (columns: readonly Column<Size>[]): number =>
  columns.reduce((sum, column) => sum + columnWidth(column) + GAP, 0);

function placesOf(columns: readonly Column<Size>[], from: number): Column<Point>[] {
  let left = from;
  return columns.map((column) => {
    const [lower, upper] = column;
    const width = columnWidth(column);
    const x = left + width / 2;
    left += width + GAP;
    return [lower && { x, y: isSmall(lower) ? LOWER : 0 }, upper && { x, y: UPPER }];
  });
}
