import { clock, fade, fadeAway, Label, type Node, type Prefab, rectContains } from '../../engine';
import { PLButton } from '../../ui';
import type { StripPart } from './strip-part';
import type { StripView } from './strip-view';

/** Seconds in which one move feeds several events. */
const ONE_MOVE = 0.1;

/**
 * All events share one place before the orders, so that the orders stay in sight. On top lies the event
 * that was in play last, at first that of the board, with the number of the others. A tap spreads them
 * out until the player goes on with the board or an order.
 */
export class EventPile {
  /** Was in play last. */
  private latest: StripView | null = null;
  private latestAt = Number.NEGATIVE_INFINITY;
  private top: StripView | null = null;
  private events: readonly StripView[] = [];
  private isSpread = false;
  /** Lies on the top one, and takes its taps, but for those on a button of its own. */
  private cover: Node | null = null;

  constructor(
    private readonly prefab: Prefab,
    private readonly onChange: (isSpread: boolean) => void,
  ) {}

  /** Whether the event shares the place already, also while another one covers it. */
  includes(view: StripPart): boolean {
    return this.events.some((event) => event === view);
  }

  /** Returns the events that show. */
  selectVisible(events: readonly StripView[]): readonly StripView[] {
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
    this.showCover(
      top,
      events.filter((view) => view !== top),
    );
    return [top];
  }

  /** Returns whether the view was hidden. When one move feeds several events, the first stays on top. */
  putOnTop(view: StripView): boolean {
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

  private showCover(top: StripView, others: readonly StripView[]): void {
    if (!this.cover?.isValid || this.cover.parent !== top.node) {
      this.removeCover();
      const cover = this.prefab.instantiate();
      this.cover = cover;
      cover.active = false;
      top.node.addChild(cover);
      fade(cover, true);
      cover.component(PLButton).onTouchEnd = () => this.setSpread(true);
      cover.clip = (x, y) => {
        const { ownButton: button } = top;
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
    if (cover?.isValid) fadeAway(cover, 0.12);
  }
}

const hasDot = (view: StripView): boolean => view.hasDot;
