import type { Point, Size } from '../../engine';

/** From the ends of the strip, and between neighbouring columns. */
const MARGIN = 12;
const GAP = 8;

/** Views up to this height stand two to a column, at these heights. */
const HALF_HEIGHT = 124;
const LOWER = -68;
const UPPER = 56;

export interface StripContent {
  readonly leading: readonly Size[];
  readonly cards: readonly Size[];
  readonly trailing: readonly Size[];
}

/** The middle of each part, from the left end and the middle height of the strip. */
export interface StripLayout extends Record<keyof StripContent, Point[]> {
  /** Where the cards may begin. */
  readonly leadingWidth: number;
  /** Never less than the window's. */
  readonly width: number;
}

/** Few cards stand in the middle of the room between the views; many make the strip scroll. */
export function layOutStrip(content: StripContent, windowWidth: number): StripLayout {
  const leading = columns(content.leading);
  const cards = columns(content.cards, false);
  const trailing = columns(content.trailing);
  const leadingWidth = MARGIN + leading.width;
  const needed = leadingWidth + cards.width + trailing.width - GAP + MARGIN;
  const spare = Math.max(0, windowWidth - needed);
  return {
    leading: shift(leading.places, MARGIN),
    cards: shift(cards.places, leadingWidth + spare / 2),
    trailing: shift(trailing.places, leadingWidth + cards.width + spare),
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

/** The lower place fills first: it is nearer to the thumb. `width` has a gap after each column. */
function columns(parts: readonly Size[], mayStack = true): { places: Point[]; width: number } {
  const isSmall = (part: Size | undefined) => mayStack && part && part.height <= HALF_HEIGHT;
  const places: Point[] = [];
  let left = 0;
  while (places.length < parts.length) {
    const [first, second] = parts.slice(places.length);
    const upper = isSmall(first) && isSmall(second) ? second : undefined;
    const width = Math.max(first?.width ?? 0, upper?.width ?? 0);
    places.push({ x: left + width / 2, y: isSmall(first) ? LOWER : 0 });
    if (upper) places.push({ x: left + width / 2, y: UPPER });
    left += width + GAP;
  }
  return { places, width: left };
}

const shift = (places: readonly Point[], by: number): Point[] =>
  places.map(({ x, y }) => ({ x: x + by, y }));
