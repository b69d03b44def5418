import { type Node, type Rect, strayTaps } from '../../engine';
import { type PartHost, StripPart } from './strip-part';

/** What the views in the strip need from the strip itself. */
export interface StripHost extends PartHost {
  /** Arranges the whole strip again. Call this when the result of `canShow` has changed. */
  refresh(): void;
  /**
   * Does the same as `refresh`, and also creates the entrances and trailing views that are valid
   * now and removes the others.
   */
  refreshTempViews(): Promise<void>;
  /**
   * Makes an entrance visible. Call this before something flies there, or before a lesson points at
   * it.
   */
  bringIntoView(view: StripView): void;
  /**
   * Call this before a view slides over the orders without being dragged there. A tap that was
   * meant for an order then still reaches that order.
   */
  redirectTapsDuringSlide(): void;
}

export type VisibleViews = readonly StripView[];

/**
 * A button or an entrance before the orders, or a card after them. Two views share a column if
 * neither is higher than 124.
 */
export abstract class StripView extends StripPart {
  declare strip: StripHost;

  /**
   * The row that is reserved for one of the strip's own buttons, even while the button is hidden.
   * Null for all other views.
   */
  readonly reservedRow: 'lower' | 'upper' | null = null;
  /** Whether this is the entrance of the event that the board belongs to. */
  readonly belongsToBoard: boolean = false;

  private animating = false;

  /** While this returns false, the view is hidden and takes no room. */
  canShow(): boolean {
    return true;
  }

  /** Whether the player can claim something at this entrance. */
  get hasDot(): boolean {
    return false;
  }

  /**
   * A button on this entrance that can be tapped directly even while the entrance lies on top of a
   * pile. A tap anywhere else on the entrance then only spreads the pile.
   */
  get buttonUsableInPile(): Node | null {
    return null;
  }

  /** Called each time that the strip is refreshed while the view has a place. */
  updateView(): void {}

  /** Returns the area on the screen that a guide points at. */
  getGuideRect(): Rect {
    return this.getViewRect();
  }

  /**
   * Whether the view is playing an animation that the player should see. Meanwhile, a view at the
   * end of the strip stays inside the window and on top of the cards, wherever they scroll.
   */
  get isAnimating(): boolean {
    return this.animating;
  }
  set isAnimating(value: boolean) {
    if (value === this.animating) return;
    this.animating = value;
    // The view may now cover an order that the player is about to touch. A tap there still counts
    // for the order.
    if (value) {
      strayTaps.noteSurprise(this.node);
      this.strip.redirectTapsDuringSlide();
    }
    this.strip.refresh();
  }
}
