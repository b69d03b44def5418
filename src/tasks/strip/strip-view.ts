import { type Node, type Rect, strayTaps } from '../../engine';
import { type PartHost, StripPart } from './strip-part';

/** What the views in the strip may ask of it. */
export interface StripHost extends PartHost {
  /** Lays everything out anew, as after `canShow` has changed. */
  refresh(): void;
  /** Also checks which entrances and trailing views should be there. */
  refreshTempViews(): Promise<void>;
  /** Before something flies into an entrance, or a lesson points at it. */
  bringIntoView(view: StripView): void;
  /** A view is about to slide over the orders by itself. */
  protectTapsOnOrders(): void;
}

/**
 * A button or an entrance before the orders, or a card after them. Two that are no higher than
 * 124 share a column.
 */
export abstract class StripView extends StripPart {
  declare strip: StripHost;

  /** The strip's own buttons have a row, and a place that stays free while they can't show. */
  readonly reservedRow: 'lower' | 'upper' | null = null;
  /** The board is that of its event. */
  readonly belongsToBoard: boolean = false;

  private animating = false;

  /** While false it takes no room. */
  canShow(): boolean {
    return true;
  }

  /** Something can be taken there. */
  get hasDot(): boolean {
    return false;
  }

  /** What a button on it says is done at once, also while other events lie below it. */
  get ownButton(): Node | null {
    return null;
  }

  /** Called with each layout while it can show. */
  updateView(): void {}

  /** What a guide points at, on the screen. */
  getGuideRect(): Rect {
    return this.getViewRect();
  }

  /** While set, a trailing view stands inside the window, over the cards, wherever they scroll. */
  get isAnimating(): boolean {
    return this.animating;
  }
  set isAnimating(value: boolean) {
    if (value === this.animating) return;
    this.animating = value;
    // It may cover an order that a thumb is on its way to.
    if (value) {
      strayTaps.surprise(this.node);
      this.strip.protectTapsOnOrders();
    }
    this.strip.refresh();
  }
}
