import {
  clock,
  fade,
  fadeOutAndDestroy,
  Label,
  type Node,
  type Prefab,
  rectContains,
} from '../../engine';
import { PLButton } from '../../ui';
import type { StripPart } from './strip-part';
import type { StripView, VisibleViews } from './strip-view';

/** Seconds within which gains in several events count as the result of a single move. */
const ONE_MOVE = 0.1;

/**
 * Piles up the entrances of all live events in one place before the orders, so that the orders stay
 * visible. On top is the event in which the player last gained something, or at first the board's
 * own event. A badge shows how many entrances are hidden. A tap spreads the pile until the player
 * touches the board or an order.
 */
export class EventPile {
  /** The entrance of the event in which the player last gained something. */
  private latest: StripView | null = null;
  private latestAt = Number.NEGATIVE_INFINITY;
  private top: StripView | null = null;
  private events: readonly StripView[] = [];
  private isSpread = false;
  /**
   * Lies over the top entrance while the pile is closed, so that a tap spreads the pile. Taps on
   * the entrance's `buttonUsableInPile` still reach that button.
   */
  private cover: Node | null = null;

  constructor(
    private readonly prefab: Prefab,
    private readonly onChange: (isSpread: boolean) => void,
  ) {}

  /** Whether the entrance is in the pile, even if another one covers it. */
  includes(view: StripPart): boolean {
    return this.events.some((event) => event === view);
  }

  /**
   * Returns the entrances that are visible: all of them while the pile is spread, or else the top
   * one.
   */
  updatePile(events: readonly StripView[]): VisibleViews {
    this.events = events;
    if (events.length < 2 || this.isSpread) {
      this.removeCover();
      return events;
    }
    const top =
      events.find((view) => view === this.latest) ??
      events.find((view) => view.belongsToBoard) ??
      events.find((view) => view === this.top) ??
      events.find(hasDot) ??
      events[0];
    if (!top) return [];
    this.top = top;
    this.showPileCover(
      top,
      events.filter((view) => view !== top),
    );
    return [top];
  }

  /**
   * Puts an entrance on top of the pile, and returns whether this reveals it. If a single move
   * earns points for several events, the entrance of the first event stays on top.
   */
  tryRevealOnTop(view: StripView): boolean {
    if (view !== this.latest && clock.time - this.latestAt < ONE_MOVE) return false;
    this.latest = view;
    this.latestAt = clock.time;
    return view !== this.top && !this.isSpread;
  }

  setSpread(isSpread: boolean): void {
    if (isSpread === this.isSpread) return;
    this.isSpread = isSpread;
    this.onChange(isSpread);
  }

  private showPileCover(top: StripView, others: readonly StripView[]): void {
    if (!this.cover?.isValid || this.cover.parent !== top.node) {
      this.removeCover();
      const cover = this.prefab.instantiate();
      this.cover = cover;
      cover.active = false;
      top.node.addChild(cover);
      fade(cover, true);
      cover.component(PLButton).onTouchEnd = () => this.setSpread(true);
      cover.clip = (x, y) => {
        const { buttonUsableInPile: button } = top;
        const point = cover.toWorld({ x, y });
        return !button?.activeInHierarchy || !rectContains(button.worldBounds, point.x, point.y);
      };
    }
    const { cover } = this;
    const [count, alert] = [cover.find('pill/count'), cover.find('pill/alert')];
    if (count) count.component(Label).string = `+${others.length}`;
    if (alert) fade(alert, others.some(hasDot));
  }

  private removeCover(): void {
    const { cover } = this;
    this.cover = null;
    if (cover?.isValid) fadeOutAndDestroy(cover, 0.12);
  }
}

const hasDot = (view: StripView): boolean => view.hasDot;
