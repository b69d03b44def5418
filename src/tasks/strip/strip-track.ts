import type { Node, Point, ScrollView } from '../../engine';
import { type Column, layOutStrip, positionsInsideWindow, type StripLayout } from './strip-layout';
import type { StripPart } from './strip-part';
import type { StripView } from './strip-view';

export interface TrackParts {
  readonly leading: readonly StripView[];
  /** The places of the leading views, including places that are kept free for hidden buttons. */
  readonly columns: readonly Column<StripView>[];
  readonly cards: readonly Card[];
  readonly trailing: readonly StripView[];
}

type Card = StripPart & { readonly isLeaving: boolean };

/** Seconds that an automatic scroll takes. */
export const SCROLL_TIME = 0.3;

const sizes = (parts: readonly StripPart[]) => parts.map(({ node }) => node);

const columnSizes = (columns: readonly Column<StripView>[]) =>
  columns.map(([lower, upper]): Column<Node> => [lower?.node ?? null, upper?.node ?? null]);

/**
 * The scrolling content of the strip. It gives all parts their places, and hides those that are far
 * from the window, so that they aren't drawn.
 */
export class StripTrack {
  private parts: TrackParts = { leading: [], columns: [], cards: [], trailing: [] };
  private all: readonly StripPart[] = [];
  private pinned: readonly StripView[] = [];
  /**
   * Cards of delivered orders. They stay in the window until they disappear, wherever the strip
   * scrolls.
   */
  private kept: readonly Card[] = [];
  private layout: StripLayout = layOutStrip({ leading: [], cards: [], trailing: [] }, 0);

  constructor(
    readonly scroll: ScrollView,
    private readonly content: Node,
  ) {}

  /**
   * The x coordinate at which the leading views end. These are the buttons and entrances before the
   * order cards. The cards begin there or further to the right.
   */
  get leadingWidth(): number {
    return this.layout.leadingWidth;
  }

  /** Gives all parts their places. Returns whether any part has a new place. */
  placeParts(parts: TrackParts, animated: boolean): boolean {
    const { leading, columns, cards, trailing } = parts;
    this.parts = parts;
    this.all = [...leading, ...cards, ...trailing];
    this.pinned = trailing.filter(({ isAnimating }) => isAnimating);
    this.kept = this.kept.filter((card) => card.isLeaving && cards.includes(card));
    this.layout = layOutStrip(
      { leading: columnSizes(columns), cards: sizes(cards), trailing: sizes(trailing) },
      this.scroll.window.width,
    );
    let isMoved = false;
    const places = [
      ...leading.map((view) => leadingPosition(columns, this.layout, view)),
      ...cards.map((card) => this.cardPositionAtRest(card)),
      ...this.layout.trailing,
    ];
    for (const [index, { x, y }] of places.entries()) {
      if (this.all[index]?.moveTo(x, y, animated)) isMoved = true;
    }
    this.content.width = this.layout.width;
    this.pinAnimatingViewsToWindow(animated);
    this.showOnlyNearParts();
    return isMoved;
  }

  /**
   * Keeps the card of a delivered order visible in the row of cards. The player still looks at it,
   * while the row may already scroll to the cards of live events.
   */
  keepInSight(card: Card): void {
    const { cards } = this.parts;
    if (!cards.includes(card)) return;
    this.kept = cards.filter((one) => one === card || this.kept.includes(one));
    card.node.siblingIndex = -1;
    for (const one of this.kept) {
      const { x, y } = this.cardPositionAtRest(one);
      one.moveTo(x, y, true);
    }
  }

  includes(part: StripPart): boolean {
    return this.all.includes(part);
  }

  visiblePositions(): ReadonlyMap<StripPart, Point> {
    const inSight = this.all.filter((part) => part.isActive());
    return new Map(inSight.map((part) => [part, part.node.worldPosition]));
  }

  /** Returns the position that this view would have in these columns. */
  positionInColumns(columns: readonly Column<StripView>[], view: StripView): Point {
    const content = { leading: columnSizes(columns), cards: [], trailing: [] };
    return leadingPosition(columns, layOutStrip(content, 0), view);
  }

  adjustPartsToScroll(): void {
    if (this.pinned.length > 0) this.pinAnimatingViewsToWindow(false);
    this.pinDeliveredCardsToWindow();
    this.showOnlyNearParts();
  }

  /** Scrolls to the first card, unless it is completely visible. */
  scrollToFirstCard(seconds: number): void {
    const { scroll, layout } = this;
    const left = scroll.offset.x;
    const right = (layout.cards[0]?.x ?? 0) + (this.parts.cards[0]?.node.width ?? 0) / 2;
    if (left <= layout.leadingWidth && right <= left + scroll.window.width) return;
    // Also show the buttons before the card, as far as there is room for them.
    scroll.scrollTo({ x: right - scroll.window.width * 0.9 }, seconds);
  }

  /** Scrolls until the card is in the middle, unless it is completely visible. */
  scrollToCard(card: Card): void {
    const { scroll } = this;
    const { width } = scroll.window;
    const { x } = this.positionInLayout(card);
    const isSeen = Math.abs(x - scroll.offset.x - width / 2) <= (width - card.node.width) / 2;
    if (!isSeen) scroll.scrollTo({ x: x - width / 2 }, SCROLL_TIME);
  }

  /** Returns where the card will be when the strip has stopped scrolling. */
  private cardPositionAtRest(card: Card): Point {
    const place = this.positionInLayout(card);
    const kept = this.kept.indexOf(card);
    if (kept < 0) return place;
    const xs = this.kept.map((one) => this.positionInLayout(one).x);
    return { x: this.cardPositionsInWindow(xs, this.scroll.goal.x)[kept] ?? place.x, y: place.y };
  }

  private positionInLayout(card: Card): Point {
    const { x, y } = this.layout.cards[this.parts.cards.indexOf(card)] ?? card.node;
    return { x, y };
  }

  /**
   * Moves the cards of delivered orders along with the edge of the window, so that they stay
   * visible.
   */
  private pinDeliveredCardsToWindow(): void {
    const { kept, scroll } = this;
    if (kept.length === 0) return;
    const xs = kept.map(({ node }) => node.x);
    for (const [index, x] of this.cardPositionsInWindow(xs, scroll.offset.x).entries()) {
      const card = kept[index];
      if (card?.isPlaced && x < card.node.x) card.moveTo(x, card.node.y, false);
    }
  }

  /**
   * Returns the x position of each delivered order's card. Cards beyond the right edge of the
   * window are moved left, so that they lie side by side with each other and with the pinned views.
   * `deliveredXs` are the positions of the cards in the strip.
   */
  private cardPositionsInWindow(deliveredXs: readonly number[], scrollOffset: number): number[] {
    const cards = deliveredXs.map((x, index) => ({ x, width: this.kept[index]?.node.width ?? 0 }));
    const places = [...cards, ...this.pinnedViewPlaces];
    return positionsInsideWindow(places, scrollOffset + this.scroll.window.width).slice(
      0,
      deliveredXs.length,
    );
  }

  private get pinnedViewPlaces() {
    const { layout, parts } = this;
    return this.pinned.map((view) => {
      const { x = 0, y = 0 } = layout.trailing[parts.trailing.indexOf(view)] ?? {};
      return { x, y, view, width: view.node.width };
    });
  }

  private pinAnimatingViewsToWindow(animated: boolean): void {
    const { scroll, pinnedViewPlaces: places } = this;
    const pinned = positionsInsideWindow(places, scroll.offset.x + scroll.window.width);
    for (const [index, { view, x, y }] of places.entries()) {
      view.moveTo(pinned[index] ?? x, y, animated);
    }
  }

  private showOnlyNearParts(): void {
    const { offset, window } = this.scroll;
    for (const part of this.all) part.showIfNear(offset.x, offset.x + window.width);
  }
}

function leadingPosition(
  columns: readonly Column<StripView>[],
  { leading }: StripLayout,
  view: StripView,
): Point {
  return leading.flat()[columns.flat().indexOf(view)] ?? { x: 0, y: 0 };
}
